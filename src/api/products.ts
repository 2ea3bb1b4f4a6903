import { goHttp } from '@/core/request'
import type { Id } from './user'

export const productApi = {
  getProductList: (query: { page: number; pageSize: number; name?: string }) =>
    goHttp.get('/api/product/productList', query),
  getProduct: (id: Id) => goHttp.get('/api/product/product', { ID: id }),
  createProduct: (body: object) => goHttp.post('/api/product/product', body, { showMsg: true }),
  updateProduct: (body: object) => goHttp.put('/api/product/product', body, { showMsg: true }),
  deleteProduct: (id: Id) => goHttp.delete('/api/product/product', { ID: id }, { showMsg: true }),
}
