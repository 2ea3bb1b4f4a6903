import { contains, pageOf } from '../paging.ts'
import { type Call, inLanguage, refuse, type Route } from '../router.ts'
import { digits, filled, matching, oneOf, optional, text } from '../shapes.ts'
import { type Bill, createBills, serverTime } from '../story/bills.ts'
import { balanceOf, createPoints, pointsText } from '../story/points.ts'
import { deliver } from '../story/purchases.ts'
import { createQuotas } from '../story/quota.ts'

function billsOf({ world }: Call): Bill[] {
  deliver(world)
  return world.data(createBills)
}

function billOf(call: Call): Bill {
  const bill = billsOf(call).find(({ orderNo }) => orderNo === call.query.orderNo)
  if (!bill) throw refuse(call, 404, ['订单不存在', '訂單不存在', 'There is no such order.'])
  return bill
}

export const money = (amount: number) => amount.toLocaleString('en', { minimumFractionDigits: 2 })
const isPaid = ({ status }: Bill) => status === 'PAY_SUCCESS' || status === 'REFUND_SUCCESS'

function listBills(call: Call) {
  const { orderNo, startDate = '', endDate = '9', subscriptionId, planName, status } = call.query
  const found = billsOf(call).filter((bill) => {
    const date = bill.createdAt.slice(0, 10)
    return (
      contains(orderNo, bill.orderNo) &&
      date >= startDate &&
      date <= endDate &&
      contains(subscriptionId, bill.subscriptionId) &&
      contains(planName, bill.planName) &&
      (!status || bill.status === status)
    )
  })
  const { list, total } = pageOf(found, call.query)
  return {
    list: list.map(({ price, bought: _, ...bill }) => ({
      ...bill,
      orderName: inLanguage(call, bill.orderName),
      actualPaidDisplay: bill.paymentDate && `SGD ${money(price)}`,
      canPreviewReceipt: bill.paymentDate !== undefined,
    })),
    total,
  }
}

function readReceipt(call: Call) {
  const { orderNo, price, paymentDate, paymentMethod, bought, ...bill } = billOf(call)
  const orderName = inLanguage(call, bill.orderName)
  const tax = Math.round((price / 109) * 900) / 100
  return {
    receiptNo: `RC-${orderNo.slice(2)}`,
    productName: orderName,
    currency: 'SGD',
    amountPaid: money(price),
    datePaid: paymentDate,
    paymentMethod,
    lineItems: [
      {
        name: orderName,
        quantity: Number(bought[0]?.purchasedQuota.replace(',', '')),
        amountDisplay: `SGD ${money(price - tax)}`,
      },
      { name: 'GST 9%', amountDisplay: `SGD ${money(tax)}` },
    ],
    contactEmail: 'billing@qorvik.example',
    // After an offline payment (线下支付), the receipt is sent on paper, so there is no file.
    ...(paymentMethod !== '线下支付' && {
      downloadUrl: `https://files.qorvik.example/receipts/${orderNo}.pdf`,
    }),
  }
}

function readSnapshot(call: Call) {
  const bill = billOf(call)
  return {
    orderNo: bill.orderNo,
    provisionedAt: bill.paymentDate,
    snapshots: isPaid(bill) ? bill.bought.map((resource) => ({ resources: [resource] })) : [],
    readOnlyFallback: bill.status === 'REFUND_SUCCESS',
  }
}

function listPoints(call: Call) {
  const { operatorKeyword, startDate = '', endDate = '9', incomeExpenseType, transactionType } = call.query
  const found = call.world
    .data(createPoints)
    .map(({ at, type, ...row }) => ({
      ...row,
      type,
      actualChangeValue: row.actualChangeValue ?? row.changeValue,
      transactionTime: serverTime(at),
      incomeExpenseType: row.changeValue > 0 ? 'INCOME' : 'EXPENSE',
    }))
    .filter((row) => {
      const date = row.transactionTime.slice(0, 10)
      return (
        contains(operatorKeyword, row.operatorDisplay) &&
        date >= startDate &&
        date <= endDate &&
        (!incomeExpenseType || row.incomeExpenseType === incomeExpenseType) &&
        (!transactionType || row.type === transactionType)
      )
    })
  const { list, total } = pageOf(found, call.query)
  return { list: list.map(({ type: _, ...row }) => row), total }
}

const paging = { page: digits, pageSize: digits }
const date = optional(matching(/^\d{4}-\d\d-\d\d$/))

export const billingRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: '/api/billing/quota-summary',
    answer: ({ world }) => {
      deliver(world)
      return { resources: world.data(createQuotas) }
    },
  },
  {
    method: 'GET',
    path: '/api/billing/current-plan',
    answer: ({ world }) => ({ availablePoints: pointsText(balanceOf(world)) }),
  },
  {
    method: 'GET',
    path: '/api/billing/ledger/order',
    query: {
      ...paging,
      orderNo: text,
      startDate: date,
      endDate: date,
      subscriptionId: optional(filled),
      planName: optional(filled),
      status: optional(oneOf('PAY_SUCCESS', 'PAY_CANCELED', 'PAY_FAILED', 'PAY_PENDING')),
    },
    answer: listBills,
  },
  {
    method: 'GET',
    path: '/api/billing/ledger/order/receipt',
    query: { orderNo: filled },
    answer: readReceipt,
  },
  {
    method: 'GET',
    path: '/api/billing/ledger/order/entitlement-snapshot',
    query: { orderNo: filled },
    hasEmptyLists: true,
    answer: readSnapshot,
  },
  {
    method: 'GET',
    path: '/api/billing/ledger/point',
    query: {
      ...paging,
      operatorKeyword: text,
      startDate: date,
      endDate: date,
      incomeExpenseType: optional(oneOf('INCOME', 'EXPENSE')),
      transactionType: optional(matching(/^[A-Z_]+$/)),
    },
    answer: listPoints,
  },
]
