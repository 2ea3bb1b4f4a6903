import type { IncomingMessage, Server, ServerResponse } from 'node:http'
import type { Connect } from 'vite'
import { answerControl } from './control.ts'
import { addressOf, send } from './http.ts'
import { answered, type Call, type FoundRoute, matchRoute, Refusal, type SandboxLocale } from './router.ts'
import { routes } from './routes/index.ts'
import { findProblem } from './shapes.ts'
import { attachSocket } from './socket.ts'
import { findAccount } from './story/accounts.ts'
import { type Fault, readToken, type World, worldNamed } from './worlds.ts'

export function attachSandbox(middlewares: Connect.Server, httpServer: Server | null): void {
  middlewares.use((request, response, next) => {
    const { pathname } = addressOf(request)
    const answer = pathname.startsWith('/sandbox') ? answerControl : isOurs(pathname) ? answerApi : undefined
    if (!answer) return next()
    answer(request, response).catch((error: unknown) => sendRefusal(request, response, error))
  })
  if (httpServer) attachSocket(httpServer)
}

function sendRefusal({ method, url }: IncomingMessage, response: ServerResponse, error: unknown) {
  // The browser has closed the connection, so it can't receive a response.
  if (response.destroyed) return
  const isRefusal = error instanceof Refusal
  console.warn(`[sandbox] ${method} ${url}:`, isRefusal ? error.message : error)
  const { status, code, message, data } = isRefusal ? error : new Refusal(500, 'internal server error')
  if (response.headersSent) response.destroy()
  else send(response, status, { code, msg: message, data })
}

const isOurs = (path: string) => path.startsWith('/api/') || path.startsWith('/know/')

async function answerApi(request: IncomingMessage, response: ServerResponse) {
  const address = addressOf(request)
  const method = request.method ?? 'GET'
  const body = await readBody(request)
  const token = textOf(request.headers['x-token'])
  const signedIn = token ? readToken(token) : undefined
  const world = worldOf(request, signedIn?.world, body)
  const call: Call = {
    method,
    path: address.pathname,
    parts: {},
    query: Object.fromEntries([...address.searchParams].reverse()),
    lists: (name) => address.searchParams.getAll(name),
    headers: request.headers,
    body,
    world,
    locale: localeOf(request),
    account: signedIn?.account as Call['account'],
    origin: address.origin,
    response,
  }

  const fault = takeFault(world, method, address.pathname)
  response.on('finish', () => logCall(call, address, response.statusCode))
  if (fault && !fault.after && (await applyFault(fault, call))) return
  const found = matchRoute(routes, call.method, call.path)
  if (!found) throw new Refusal(404, `no route for ${call.method} ${call.path}`)
  const data = await answerRoute(found, call)
  if (fault?.after && (await applyFault(fault, call))) return
  const { bare, hasEmptyLists = false } = found.route
  if (data !== answered) send(response, 200, bare ? data : { code: 0, msg: 'success', data }, hasEmptyLists)
}

function answerRoute({ route, parts }: FoundRoute, call: Call): unknown {
  checkHeaders(call)
  if (!route.anyone && !call.account) throw new Refusal(401, 'unauthorized')
  checkFields('query', route.query, call.query)
  if (!(call.body instanceof FormData)) {
    const body = (call.body ?? {}) as Record<string, unknown>
    checkFields('body', typeof route.body === 'function' ? route.body(body) : route.body, body)
  }
  call.parts = parts
  return route.answer(call)
}

/** Refuses a request if the real server would refuse its headers. */
function checkHeaders({ headers, body }: Call) {
  if (!['zh_cn', 'zh_tw', 'en'].includes(textOf(headers['x-lang'])))
    throw new Refusal(400, 'x-Lang should be zh_cn, zh_tw or en')
  if (!headers['product-code']) throw new Refusal(400, 'Product-Code is missing')
  const token = textOf(headers['x-token'])
  if ((headers.authorization ?? '') !== (token && `Bearer ${token}`))
    throw new Refusal(400, 'Authorization and x-token differ')
  const isJson = /^application\/json\b/.test(headers['content-type'] ?? '')
  if (body !== undefined && !(body instanceof FormData) && !isJson)
    throw new Refusal(415, 'the body is not announced as JSON')
}

function checkFields(
  place: string,
  shape: Parameters<typeof findProblem>[0] = {},
  fields: Record<string, unknown>,
) {
  const problem = findProblem(shape, fields)
  if (problem) throw new Refusal(400, `${place}: ${problem}`)
}

async function readBody(request: IncomingMessage): Promise<unknown> {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk as Buffer)
  const bytes = Buffer.concat(chunks)
  const type = request.headers['content-type'] ?? ''
  if (!bytes.length) return undefined
  const isForm = type.startsWith('multipart/form-data')
  try {
    return isForm
      ? await new Response(bytes, { headers: { 'content-type': type } }).formData()
      : JSON.parse(bytes.toString())
  } catch {
    throw new Refusal(400, `the body is no ${isForm ? 'form' : 'JSON'}`)
  }
}

/**
 * Finds the world (a copy of the sample data) for a request. Tests name their world in a cookie. Without the cookie,
 * each account has its own world. A user who is just signing in is recognised by the phone number or e-mail address in
 * the body.
 */
function worldOf(request: IncomingMessage, signedIn: World | undefined, body: unknown): World {
  const cookie = /(?:^|;\s*)sandbox-world=([^;]+)/.exec(request.headers.cookie ?? '')?.[1]
  if (cookie) return worldNamed(decodeURIComponent(cookie))
  if (signedIn) return signedIn
  const { phone, email } = (body ?? {}) as { phone?: unknown; email?: unknown }
  const name = (textOf(phone) || textOf(email)).trim().toLowerCase()
  return worldNamed(findAccount(name)?.email ?? (name || 'visitor'))
}

function localeOf(request: IncomingMessage): SandboxLocale {
  const locale = textOf(request.headers['x-lang'])
  return locale === 'zh_cn' || locale === 'zh_tw' ? locale : 'en'
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

// ---- Faults that tests arranged ----

function takeFault(world: World, method: string, path: string): Fault | undefined {
  const fault = world.faults.find(
    (one) =>
      (!one.method || one.method === method) &&
      (one.path.endsWith('*') ? path.startsWith(one.path.slice(0, -1)) : one.path === path),
  )
  if (fault && --fault.times <= 0) world.faults.splice(world.faults.indexOf(fault), 1)
  return fault
}

/** Applies the fault. Returns true if the fault has sent a response, which then replaces the route's own response. */
async function applyFault(fault: Fault, { world, response }: Call): Promise<boolean> {
  await world.gates.get(fault.id)?.opened
  if (fault.cut) {
    // Send the beginning of a response before breaking the connection. If nothing was sent, browsers would repeat the
    // request by themselves.
    response.writeHead(200, { 'content-type': 'application/json', 'content-length': 9 })
    response.write('{', () => response.destroy())
    return true
  }
  if (fault.status === undefined && fault.body === undefined) return false
  if (typeof fault.body === 'string') {
    // If the route has already sent a file, `writeHead` throws and the connection breaks. That is fine for a fault.
    response.writeHead(fault.status ?? 200)
    response.end(fault.body)
  } else send(response, fault.status ?? 200, fault.body)
  return true
}

function logCall({ world, method, path, body }: Call, address: URL, status: number) {
  world.calls.push({
    method,
    path,
    query: address.search,
    body: body instanceof FormData ? '(form)' : body,
    status,
  })
}
