import { contains, pageOf } from '../paging.ts'
import { refuse, type Route } from '../router.ts'
import { digits, optional, text } from '../shapes.ts'
import { allCustomers } from '../story/customers.ts'
import { dealsOf } from '../story/deals.ts'
import { money } from './billing.ts'

/** The list contains only the orders of this many customers. */
const buyers = 200

/** The orders of the newest customers in one list, the newest order first. */
const allOrders = () =>
  allCustomers()
    .customers.slice(0, buyers)
    .flatMap((customer) =>
      dealsOf(customer).map(({ currency, totalAmount, ...deal }, index) => ({
        ID: customer.id * 100 + index,
        ...deal,
        ...(totalAmount !== undefined && { priceString: `${currency} ${money(totalAmount)}` }),
      })),
    )
    .sort((one, other) => (other.createdAt ?? '').localeCompare(one.createdAt ?? ''))

export const orderRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: '/api/order/orderList',
    query: { page: digits, pageSize: digits, orderNo: optional(text) },
    answer: ({ query }) =>
      pageOf(
        allOrders().filter(({ orderNo }) => contains(query.orderNo, orderNo)),
        query,
      ),
  },
  {
    method: 'GET',
    path: '/api/order/order',
    query: { ID: digits },
    answer: (call) => {
      const order = allOrders().find(({ ID }) => ID === Number(call.query.ID))
      if (!order) throw refuse(call, 404, ['订单不存在', '訂單不存在', 'This order no longer exists'])
      return { order }
    },
  },
]
