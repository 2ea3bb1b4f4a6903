import { orderApi } from '@/api/orders'
import { recordId, toListPage } from '@/core/answers'
import { firstText, type UnknownRecord } from '@/core/records'
import { rowCreatedTime } from '@/domain/calendar/dateTime'
import { factsOf, recordIn, type ResourceKind, type ResourceRecord } from './kind'

const pageSize = 20

function readOrder(record: UnknownRecord): ResourceRecord {
  const orderNo = firstText(record.orderNo)
  const status = firstText(record.statusText, record.status, record.state)
  const paid = firstText(record.priceString, record.amountString, record.paidAmount)
  const name = firstText(record.name, record.title, record.productName, orderNo)
  return {
    id: String(recordId(record)),
    name,
    note: [name === orderNo ? '' : orderNo, paid].filter(Boolean).join(' · '),
    status,
    createdAt: rowCreatedTime(record),
    form: {},
    facts: factsOf(record, {
      'mobile.resourceOrderNo': orderNo,
      'mobile.resourceOrderStatus': status,
      'mobile.resourcePaid': paid,
    }),
    mayEdit: false,
    mayDelete: false,
  }
}

/** The customers' orders. Users can't edit them here: an order changes when it is paid or delivered. */
export const orders: ResourceKind = {
  title: 'mobile.orders',
  icon: 'order',
  searchLabel: 'mobile.resourceOrderNo',
  menu: '',
  consolePath: '/order-new/list',
  list: async ({ page, query }) => {
    const { list, total } = toListPage(await orderApi.getOrderList({ page, pageSize, orderNo: query }))
    return { list: list.map(readOrder), total }
  },
  read: async (id) => readOrder(recordIn(await orderApi.getOrderDetail(id), 'order')),
}
