import { findAnswer } from '../botAnswers.ts'
import { type Call, Refusal, refuse, type Route } from '../router.ts'
import { digits, filled, flag, id, oneOf, optional, record, text } from '../shapes.ts'
import { pushFrame } from '../socket.ts'
import { tenant } from '../story/accounts.ts'
import { createAgents, botNamed } from '../story/agents.ts'
import { changeConversation, type Conversation, findConversation } from '../story/conversations.ts'
import { followUps } from '../story/dialogues.ts'
import { memberNamed } from '../story/members.ts'
import { type Message, messagesOf, nextMessageId } from '../story/messages.ts'
import { findChannel } from '../story/ownChannels.ts'
import { changePoints } from '../story/points.ts'
import { scenarioOf } from '../story/scenarios.ts'
import type { World } from '../worlds.ts'
import { conversationOf, createRepliesSent, tellChange } from './conversations.ts'

// ---- Responses ----

function describeMessage({ origin, world }: Call, { customer }: Conversation, message: Message) {
  const { id: messageId, from, at, type, memberId, status, statusAt } = message
  const content = message.content.replaceAll('SAMPLES/', `${origin}/sandbox/files/`)
  const createdAt = new Date(at).toISOString()
  const sender = memberNamed(world, memberId)?.name
  if (customer.channel.type === 'email')
    return describeMail(customer.id, { ...message, content }, createdAt, sender)
  return {
    ID: messageId,
    content,
    type,
    conversationType: scenarioOf(customer.id)?.detail?.conversationType,
    fromCustomer: Number(from === 'customer'),
    fromRobot: Number(from === 'bot'),
    fromManager: Number(from === 'staff'),
    createdAt,
    channelType: customer.channel.type,
    ...(from === 'staff' && { senderManagerId: memberId, senderAccountName: sender }),
    ...(status !== undefined && { status, updateTime: statusAt }),
    ...message.more,
  }
}

function describeMail(
  customerId: number,
  { id: mailId, from, content, status, memberId }: Message,
  createdAt: string,
  sender?: string,
) {
  const isInbound = from === 'customer'
  return {
    id: mailId,
    direction: isInbound ? 'inbound' : 'outbound',
    sourceMessageId: mailId + 1_000_000,
    channelId: 905,
    subject: 'Curtains',
    contentText: '',
    contentHtml: `<div><p>${content.replaceAll('\n', '<br>')}</p></div>`,
    footerText: isInbound ? '' : 'Kestwyn Living, Singapore',
    senderName: isInbound ? '' : sender,
    senderAddress: isInbound ? `guest${customerId}@mail.example` : 'hello@kestwyn.example',
    ...(!isInbound && { senderId: memberId, senderAccountName: sender }),
    status,
    createdAt,
  }
}

// ---- Reading ----

function listOlder(call: Call) {
  const { conversationId, lastMessageId, pageSize, page } = call.query
  const conversation = conversationOf(call, conversationId)
  const messages = messagesOf(call.world, conversation.customer)
  const before = Number(lastMessageId)
  const end = before ? messages.findIndex(({ id: messageId }) => messageId >= before) : messages.length
  const last = (end < 0 ? messages.length : end) - (Number(page) - 1) * Number(pageSize)
  const rows = messages.slice(Math.max(0, last - Number(pageSize)), Math.max(0, last))
  return { list: rows.map((message) => describeMessage(call, conversation, message)) }
}

function listNewer(call: Call) {
  const { conversationId, lastMessageId, pageSize } = call.query
  const conversation = conversationOf(call, conversationId)
  const rows = messagesOf(call.world, conversation.customer)
    .filter(({ id: messageId }) => messageId > Number(lastMessageId))
    .slice(0, Number(pageSize))
  return { list: rows.map((message) => describeMessage(call, conversation, message)) }
}

// ---- Sending ----

interface SendRequest {
  conversationId: number
  content: string
  msgType: string
  replyToMessageId?: number
  operationId?: string
  template?: { metadata?: { clientRequestId?: string }; templateParamsJson?: string }
}

/** The sent messages by the key of their request, so that a repeated request doesn't send a message twice. */
const createSent = () => new Map<string, Message>()

export function addMessage(
  world: World,
  { customer, unread }: Conversation,
  message: Omit<Message, 'id' | 'at'>,
): Message {
  const messages = messagesOf(world, customer)
  const added: Message = { ...message, id: nextMessageId(messages, customer.id), at: Date.now() }
  messages.push(added)
  const isRead = message.from !== 'customer' || [...world.readers.values()].includes(customer.id)
  changeConversation(world, customer.id, { updatedAt: added.at, unread: isRead ? 0 : unread + 1 })
  tellChange(world, 'new_message')
  return added
}

/**
 * Changes the delivery status of a message later. `after` is in milliseconds. Like the real server, tells the open pages
 * the new status only for messages of WeChat's native customer service.
 */
function report(world: World, { customer }: Conversation, message: Message, status: string, after: number) {
  setTimeout(() => {
    message.status = status
    message.statusAt = Date.now()
    const { type } = customer.channel
    if (type !== 'wechat-kf-native') {
      if (status === 'read') tellChange(world, 'conversation_read')
      return
    }
    const content = {
      channelType: type,
      source: type,
      conversationId: customer.id,
      tenantId: tenant.id,
      msgId: message.id,
      status,
      updateTime: message.statusAt,
    }
    pushFrame(world, { type: 'message_status_update', content })
  }, after)
}

/** Adds a message of the customer. If a bot handles the chat, it answers two seconds later. */
export function hearCustomer(
  world: World,
  conversation: Conversation,
  content: string,
  more?: Message['more'],
): void {
  const { customer } = conversation
  // Read the conversation again, because the caller's copy can be several seconds old.
  const now = findConversation(world, customer.id) ?? conversation
  // Reopen a completed chat. Otherwise the staff wouldn't notice the message, as completed chats show nothing unread.
  if (now.completedAt) changeConversation(world, customer.id, { completedAt: '', version: now.version + 1 })
  addMessage(world, now, { from: 'customer', type: 'text', content, ...(more && { more }) })
  // On service accounts, the staff can send only a few replies until the customer writes again. Start counting from 0.
  world.data(createRepliesSent).delete(conversation.id)
  setTimeout(() => {
    const botId = findChannel(world, customer.channel.id)?.botId ?? 0
    const agent = world
      .data(createAgents)
      .find(({ id: agentId }) => agentId === botNamed(world, botId)?.outerId)
    if (!agent || findConversation(world, customer.id)?.mode !== 'ai') return
    const answer = findAnswer({ world, locale: customer.isChinese ? 'zh_cn' : 'en' }, agent, content)
    const message = addMessage(world, conversation, {
      from: 'bot',
      type: 'text',
      // Chat channels don't support Markdown.
      content: answer.replaceAll('**', ''),
      status: 'sent',
    })
    report(world, conversation, message, 'read', 3000)
  }, 2000).unref()
}

/** Five seconds after a reply, the customer writes again, except by e-mail and in chats that test a special case. */
function answerLater(world: World, conversation: Conversation) {
  const { customer } = conversation
  if (scenarioOf(customer.id)?.special || customer.channel.type === 'email') return
  setTimeout(() => {
    const words = customer.isChinese ? followUps.zh : followUps.en
    const replies = messagesOf(world, customer).filter(({ from }) => from === 'staff').length
    const content = words[replies % words.length] ?? ''
    hearCustomer(world, conversation, content, scenarioOf(customer.id)?.message)
  }, 5000).unref()
}

const quoteOf = (world: World, { customer }: Conversation, quotedId: number | undefined) => {
  const quoted = messagesOf(world, customer).find(({ id: messageId }) => messageId === quotedId)
  if (!quoted) return {}
  const senderName = quoted.from === 'customer' ? customer.name : memberNamed(world, quoted.memberId)?.name
  return { quotePreview: { senderName, text: quoted.content, availability: 'available' } }
}

/** A sent template is stored together with the values of its variables. */
const fillTemplate = (content: string, templateParamsJson?: string): string =>
  JSON.stringify({ ...(JSON.parse(content) as object), templateParamsJson })

function send(call: Call) {
  const { world, account } = call
  const { conversationId, content, msgType, replyToMessageId, operationId, template } =
    call.body as SendRequest
  const conversation = conversationOf(call, conversationId)
  if ((msgType === 'email_reply') !== (conversation.customer.channel.type === 'email'))
    throw new Refusal(400, 'body: only e-mails are answered by an "email_reply"')
  if (conversation.completedAt)
    throw refuse(call, 200, ['会话已完成', '會話已完成', 'This chat is completed.'], 7)
  if (/\brefuse\b/i.test(content) && msgType === 'text')
    throw refuse(
      call,
      200,
      ['消息包含禁用词', '訊息包含禁用詞', 'This message contains a forbidden word.'],
      7,
    )

  const key = operationId ?? template?.metadata?.clientRequestId ?? ''
  const known = key ? world.data(createSent).get(key) : undefined
  const message =
    known ??
    addMessage(world, conversation, {
      from: 'staff',
      type: msgType,
      content: template ? fillTemplate(content, template.templateParamsJson) : content,
      memberId: account.id,
      status: 'pending',
      more: { ...quoteOf(world, conversation, replyToMessageId), ...(operationId && { operationId }) },
    })
  if (key) world.data(createSent).set(key, message)
  if (conversation.customer.channel.type === 'wechat-kf-native')
    return sendNative(call, conversation, message)

  if (!known) {
    if (msgType === 'template')
      changePoints(world, {
        type: 'WHATSAPP_TEMPLATE_MESSAGE',
        transactionType: 'WhatsApp 模板消息',
        changeValue: -3.2,
        by: account.name,
      })
    const replies = world.data(createRepliesSent)
    replies.set(conversation.id, (replies.get(conversation.id) ?? 0) + 1)
    // Only in the chat with messages in every state of delivery, the channel takes its time.
    if (scenarioOf(conversation.id)?.special === 'states') report(world, conversation, message, 'sent', 1000)
    else {
      message.status = 'sent'
      report(world, conversation, message, 'read', 3000)
    }
    answerLater(world, conversation)
  }
  // If the request has an `operationId`, the real server adds that the channel has accepted the message.
  return { message: { ID: message.id }, ...(operationId && { status: 'accepted' }) }
}

function sendNative({ world, body }: Call, conversation: Conversation, message: Message) {
  const { operationId } = body as SendRequest
  const way = scenarioOf(conversation.id)?.native ?? 'at once'
  if (way === 'refused') {
    message.status = 'fail'
    throw new Refusal(200, 'NATIVE_KF_QUOTA_EXHAUSTED', 400, {
      operationId,
      status: 'failed',
      errorCode: 'NATIVE_KF_QUOTA_EXHAUSTED',
    })
  }
  const isSettled = message.status !== 'pending'
  if (!isSettled && way === 'at once') {
    message.status = 'sent'
    report(world, conversation, message, 'read', 4000)
  }
  if (!isSettled && way === 'later') report(world, conversation, message, 'sent', 6000)
  return { operationId, status: message.status === 'pending' ? 'unknown' : 'success' }
}

function nativeResult(call: Call) {
  const { operationId = '' } = call.query
  const message = call.world.data(createSent).get(operationId)
  if (!message) return { operationId, status: 'failed', errorCode: 'NATIVE_KF_NOT_SENT' }
  const states: Record<string, string> = { pending: 'unknown', fail: 'failed' }
  return { operationId, status: states[String(message.status)] ?? 'success' }
}

const root = '/api/chatMessage'

const paging = { conversationId: digits, lastMessageId: digits, pageSize: digits, page: digits }

export const messageRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: `${root}/chatMessagePreList`,
    query: { ...paging, refresh: flag },
    answer: listOlder,
  },
  { method: 'GET', path: `${root}/chatMessageList`, query: paging, answer: listNewer },
  {
    method: 'POST',
    path: `${root}/chatMessage`,
    body: {
      conversationId: id,
      content: filled,
      msgType: oneOf('text', 'image', 'audio', 'template', 'email_reply'),
      senderId: optional(id),
      replyToMessageId: optional(id),
      retryMessageId: optional(id),
      operationId: optional(filled),
      template: optional(record),
      emailReply: optional(record),
    },
    answer: send,
  },
  {
    method: 'GET',
    path: `${root}/wechatKfNativeSendResult`,
    query: { conversationId: digits, operationId: filled },
    answer: nativeResult,
  },
  {
    method: 'POST',
    path: `${root}/aiTranslate`,
    body: {
      msgId: id,
      targetLanguage: oneOf('en', 'zh_cn', 'zh_tw'),
      id: optional(id),
      messageId: optional(id),
    },
    answer: (call) => {
      const { msgId, targetLanguage } = call.body as { msgId: number; targetLanguage: string }
      const conversation = conversationOf(call, Math.floor(msgId / 10_000))
      const message = messagesOf(call.world, conversation.customer).find(
        ({ id: messageId }) => messageId === msgId,
      )
      if (!message) throw new Refusal(404, 'there is no such message')
      const mark = { en: 'In English', zh_cn: '译文', zh_tw: '譯文' }[targetLanguage]
      return { translation: `${mark}: ${message.content}` }
    },
  },
]

/** The user's saved replies. */
const createPhrases = () => [
  { id: 1, description: 'Opening hours', content: 'Our showroom is open every day from 11 am to 6 pm.' },
  {
    id: 2,
    description: 'Measuring visit',
    content: 'A colleague can come by to measure your windows. Which day suits you?',
  },
  { id: 3, description: '样布', content: '我们可以先给您寄三种样布，请告诉我收件地址。' },
]

export const phraseRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: '/api/customer/phrases',
    query: { keyword: text, page: digits, scope: oneOf('private') },
    answer: ({ world, query }) => {
      const list = world
        .data(createPhrases)
        .filter(({ description }) => description.includes(query.keyword ?? ''))
      return { list }
    },
  },
  {
    method: 'POST',
    path: '/api/customer/phrases',
    body: { description: filled, content: filled, sourceConversationId: id, sourceMessageId: id },
    answer: ({ world, body }) => {
      const phrases = world.data(createPhrases)
      const { description, content } = body as { description: string; content: string }
      phrases.unshift({ id: phrases.length + 1, description, content })
    },
  },
]
