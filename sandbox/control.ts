import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { addressOf, send } from './http.ts'
import { Refusal } from './router.ts'
import { hearCustomer } from './routes/messages.ts'
import { pushFrame } from './socket.ts'
import { accounts, password } from './story/accounts.ts'
import { findConversation } from './story/conversations.ts'
import { storedFiles } from './story/files.ts'
import { scenarios } from './story/scenarios.ts'
import { allWorlds, type Fault, Gate, type World, worldNamed } from './worlds.ts'

/**
 * Answers requests that the real server doesn't know: for the page `/sandbox/`, for uploaded files, for scripts that
 * replace those of other companies, and for the faults that tests arrange.
 */
export async function answerControl(request: IncomingMessage, response: ServerResponse): Promise<void> {
  const { pathname, searchParams, origin } = addressOf(request)
  const world = worldNamed(searchParams.get('world') ?? 'visitor')
  if (request.method === 'POST') {
    // Refuse requests from other websites. They could arrange a fault whose response contains a script. The script
    // would run on this address, where it could read the source files.
    if ((request.headers.origin ?? origin) !== origin) throw new Refusal(403, 'not for other sites')
    const order = await readJson(request)
    return send(response, 200, obey(pathname, world, order))
  }
  if (pathname === '/sandbox/log') return send(response, 200, world.calls)
  if (pathname === '/sandbox/codes') return send(response, 200, world.codes)
  if (pathname === '/sandbox/folder') return void response.end(process.cwd())
  if (pathname.startsWith('/sandbox/files/')) return sendFile(response, pathname.split('/').at(-1) ?? '')
  if (pathname.endsWith('.js')) return sendScript(response, pathname)
  response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' })
  response.end(codesPage())
}

function obey(path: string, world: World, order: Record<string, unknown>): unknown {
  switch (path) {
    case '/sandbox/fault': {
      const fault = { times: 1, path: '*', ...order, id: randomUUID() } as Fault
      world.faults.push(fault)
      if (fault.hold) world.gates.set(fault.id, new Gate())
      return { id: fault.id }
    }
    case '/sandbox/release':
      world.gates.get(String(order.id))?.open()
      return {}
    case '/sandbox/frame':
      pushFrame(world, order)
      return {}
    case '/sandbox/customer-message': {
      const conversation = findConversation(world, Number(order.conversationId))
      if (!conversation) throw new Refusal(404, 'there is no such conversation')
      hearCustomer(world, conversation, String(order.content))
      return {}
    }
    case '/sandbox/errand':
      runErrand(world, order)
      return {}
    case '/sandbox/cut-sockets':
      for (const socket of world.sockets.keys()) socket.terminate()
      return {}
    default:
      throw new Refusal(404, 'there is no such switch')
  }
}

/**
 * Runs a step of an errand, which is something that happens outside the app, such as paying an order. Without a `name`,
 * the newest errand with this step is used.
 */
function runErrand({ errands }: World, { name, step }: Record<string, unknown>) {
  const errand = name
    ? errands.get(String(name))
    : [...errands.values()].findLast(({ steps }) => String(step) in steps)
  const run = errand?.steps[String(step)]
  if (!run) throw new Refusal(404, `nothing waits for "${String(step)}"`)
  run()
}

async function readJson(request: IncomingMessage): Promise<Record<string, unknown>> {
  let text = ''
  for await (const chunk of request) text += String(chunk)
  return text ? (JSON.parse(text) as Record<string, unknown>) : {}
}

const scripts = new Map([
  ['/sandbox/captcha.js', new URL('./captcha.js', import.meta.url)],
  ['/sandbox/mini-program.js', new URL('./mini-program.js', import.meta.url)],
])

function sendScript(response: ServerResponse, path: string) {
  const file = scripts.get(path)
  response.writeHead(file ? 200 : 404, { 'content-type': 'text/javascript; charset=utf-8' })
  response.end(file ? readFileSync(file) : '')
}

function sendFile(response: ServerResponse, id: string) {
  const file = storedFiles.get(id)
  response.writeHead(file ? 200 : 404, { 'content-type': file?.type ?? 'text/plain' })
  response.end(file?.bytes)
}

const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

function codesPage(): string {
  const codes = allWorlds()
    .flatMap((world) => world.codes)
    .sort((one, other) => other.sentAt - one.sentAt)
  const codeRows = codes.map(
    ({ code, target, type, used }) =>
      `<p><b>${code}</b> ${escapeHtml(type)}${used ? ', used' : ''}<br>${escapeHtml(target)}`,
  )
  const errandRows = allWorlds().flatMap((world) =>
    [...world.errands].map(([name, { title, steps }]) => {
      const buttons = Object.keys(steps).map((step) => {
        const order = escapeHtml(JSON.stringify({ name, step }))
        return `<button data-world="${escapeHtml(world.name)}" data-order="${order}">${escapeHtml(step)}</button>`
      })
      return `<p>${escapeHtml(title)}<br>${buttons.join(' ')}`
    }),
  )
  const newAccounts = allWorlds().flatMap((world) =>
    world.accounts.filter(({ id }) => !accounts.some((one) => one.id === id)),
  )
  const accountRows = [...newAccounts, ...accounts].map(
    ({ name, email, regionCode, phone, about }) =>
      `<p>${escapeHtml(name)}, ${escapeHtml(about)}<br>${escapeHtml(email)}<br>${regionCode} ${phone}`,
  )
  const scenarioRows = scenarios.map(
    ({ id, name, about }) =>
      `<p><a href="/#/pages/chat/index?id=${id}">${escapeHtml(name)}</a><br>${escapeHtml(about)}`,
  )
  return `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Sandbox</title><meta http-equiv="refresh" content="3">
<style>body{font:16px/1.5 system-ui;margin:24px;color-scheme:light dark}b{font-size:22px}</style>
<h1>Sent codes</h1>${codeRows.join('') || '<p>None yet'}
<h1>Waiting for the world outside</h1>${errandRows.join('') || '<p>Codes to scan, orders to pay, questions to a channel’s new bot'}
<h1>Accounts</h1><p>Password: <code>${password}</code>${accountRows.join('')}
<h1>Chats</h1>${scenarioRows.join('')}
<script>onclick = async ({ target: { dataset } }) => {
  if (!dataset.order) return
  await fetch('/sandbox/errand?world=' + encodeURIComponent(dataset.world), { method: 'POST', body: dataset.order })
  location.reload()
}</script>`
}
