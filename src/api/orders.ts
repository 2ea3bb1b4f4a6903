import { goHttp } from '@/core/request'

export const orderApi = {
  getOrderList: (query: { page: number; pageSize: number; orderNo?: string }) =>
    goHttp.get('/api/order/orderList', query),
  getOrderDetail: (id: string | number) => goHttp.get('/api/order/order', { ID: id }),
}
