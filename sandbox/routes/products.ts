import { contains, pageOf } from '../paging.ts'
import { type Call, refuse, type Route } from '../router.ts'
import { between, digits, filled, id, matching, oneOf, optional, text } from '../shapes.ts'
import { createProducts, type Product } from '../story/products.ts'

const path = '/api/product/product'
const productsOf = ({ world }: Call) => world.data(createProducts)

function productOf(call: Call, productId: unknown): Product {
  const product = productsOf(call).find(({ ID }) => ID === Number(productId))
  if (!product) throw refuse(call, 404, ['商品不存在', '商品不存在', 'This product no longer exists'])
  return product
}

const fields = {
  name: filled,
  currency: matching(/^[A-Z]{3}$/),
  price: between(0, Number.MAX_SAFE_INTEGER),
  paymentSupport: matching(/^[\w-]+(,[\w-]+)*$/),
  enable: oneOf(1, 2),
  extraDescription: text,
}

export const productRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: '/api/product/productList',
    query: { page: digits, pageSize: digits, name: optional(text) },
    answer: (call) =>
      pageOf(
        productsOf(call).filter(({ name }) => contains(call.query.name, name)),
        call.query,
      ),
  },
  {
    method: 'GET',
    path,
    query: { ID: digits },
    answer: (call) => productOf(call, call.query.ID),
  },
  {
    method: 'POST',
    path,
    body: { ...fields, code: matching(/^[\w-]+$/), type: oneOf(1, 2, 3, 4) },
    answer: (call) => {
      const products = productsOf(call)
      const body = call.body as Product
      if (products.some(({ code }) => code === body.code))
        throw refuse(call, 409, ['商品编码已存在', '商品編碼已存在', 'This code belongs to another product'])
      products.unshift({
        ...body,
        ID: Math.max(0, ...products.map(({ ID }) => ID)) + 1,
        createdAt: new Date().toISOString(),
      })
    },
  },
  {
    method: 'PUT',
    path,
    body: { ...fields, id },
    answer: (call) => {
      const { id: ID, ...change } = call.body as Partial<Product> & { id: number }
      Object.assign(productOf(call, ID), change, { updatedAt: new Date().toISOString() })
    },
  },
  {
    method: 'DELETE',
    path,
    body: { ID: id },
    answer: (call) => {
      const products = productsOf(call)
      products.splice(products.indexOf(productOf(call, (call.body as { ID: number }).ID)), 1)
    },
  },
]
