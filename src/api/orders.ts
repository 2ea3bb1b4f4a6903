import { goHttp } from '@/core/request'

const full = { returnFullResponse: true }

export const orderApi = {
  getOrderList: (query: { page: number; pageSize: number; orderNo?: string }) =>
    goHttp.get('/api/order/orderList', query, full),
  getOrderDetail: (id: string | number) => goHttp.get('/api/order/order', { ID: id }, full),
}
