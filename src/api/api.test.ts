import { beforeEach, expect, test, vi } from 'vitest'
import { sessionStore } from '@/core/session'
import { holdSession, serve } from '@/core/testing'
import { toasts } from '@/platform/prompts'
import { authApi } from './auth'
import { customerApi } from './customers'
import { inboxApi } from './inbox'
import { notificationApi } from './notifications'
import { orderApi } from './orders'
import { productApi } from './products'
import { smsApi } from './sms'
import { uploadProfileAvatar } from './uploads'
import { userApi } from './user'

vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {} }))

const code = { phone: '13800138000', regionCode: '+86', type: 'login' } as const
const account = { email: 'li@example.com', password: 'secret', code: '1234', codeId: 'c1' }

beforeEach(() => {
  toasts.splice(0)
  holdSession('token-1')
})

test.each<[string, () => Promise<unknown>, string, unknown]>([
  ['an id in a path', () => notificationApi.read('a/b'), 'POST /api/notifications/a%2Fb/read', ''],
  [
    'options, not a query',
    () => userApi.getAssignableRoles({ timeout: 9000 }),
    'GET /api/user/assignableRoles',
    '',
  ],
  ['a user to delete', () => userApi.deleteUser({ ID: 5 }), 'DELETE /api/user/user', { ID: 5 }],
  ['a product to delete', () => productApi.deleteProduct(5), 'DELETE /api/product/product', { ID: 5 }],
  [
    'a customer to delete',
    () => customerApi.deleteCustomer({ ID: '7' }),
    'DELETE /api/customer/customer',
    { customerIds: [7] },
  ],
  [
    "a customer's chats without a search",
    () => customerApi.getConversationHistory({ customerId: 7, page: 1, keyword: ' ' }),
    'GET /api/customer/customerChatHistory?workbench=true&customerId=7&page=1&pageSize=20',
    '',
  ],
  ['an order to read', () => orderApi.getOrderDetail(5), 'GET /api/order/order?ID=5', ''],
])('%s is sent where the server reads it', async (_, call, target, body) => {
  const calls = await serve({ body: { code: 0 } })
  await call()
  expect(calls.map(({ method, url }) => `${method} ${url}`)).toEqual([target])
  expect(calls[0]?.body.toString()).toBe(body && JSON.stringify(body))
})

test('an account is opened without the session of whoever is signed in, and without a toast', async () => {
  const calls = await serve({ body: { code: 0, msg: 'Registered' } })
  await authApi.signinWithEmail(account)
  expect(calls[0]?.headers).not.toHaveProperty('authorization')
  expect(toasts).toEqual([])
})

test("a code's caller adds options to the toast, in place of none", async () => {
  const calls = await serve({ body: { code: 0, msg: 'Code sent', data: { codeId: 'c1' } } })
  expect(await smsApi.send(code, { requireAuth: false })).toEqual({ codeId: 'c1' })
  expect(calls[0]?.headers).not.toHaveProperty('authorization')
  expect(toasts.map(({ text }) => text)).toEqual(['Code sent'])
})

test('the profile picture goes up as a file', async () => {
  const calls = await serve({ body: { code: 0, data: 'https://files.example.com/1.png' } })
  const photo = new File(['abc'], 'me.png', { type: 'image/png' })
  expect(await uploadProfileAvatar(photo)).toBe('https://files.example.com/1.png')
  expect(calls[0]?.url).toBe('/api/user/profile/avatar')
  expect(sessionStore.token).toBe('token-1')
})

test('a message may not have been sent if the answer comes from a proxy', async () => {
  await serve({ body: { message: 'Too many requests' } })
  const sending = inboxApi.sendMessage({ conversationId: 5, content: 'Hello', msgType: 'text' })
  await expect(sending).rejects.toMatchObject({ isUnconfirmed: true })
})
