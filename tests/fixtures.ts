import { type APIRequestContext, expect, type Page, test as base } from '@playwright/test'
import type { Fault } from '../sandbox/worlds'

/**
 * The sandbox is the server with demo data that answers the app's requests. Each test gets its own copy of the data, a
 * "world", in which it can also make requests fail.
 */
export class Sandbox {
  constructor(
    readonly world: string,
    private readonly request: APIRequestContext,
  ) {}

  /** Makes the next requests to a path fail or wait; see `Fault` in sandbox/worlds.ts. */
  async fault(fault: Partial<Omit<Fault, 'id'>>): Promise<{ release: () => Promise<void> }> {
    const { id } = (await this.order('fault', fault)) as { id: string }
    return { release: async () => void (await this.order('release', { id })) }
  }

  pushFrame = (frame: Record<string, unknown>) => this.order('frame', frame)
  /** Does something that happens outside the app, such as scanning a code or paying an order. */
  errand = (step: string) => this.order('errand', { step })
  cutSockets = () => this.order('cut-sockets', {})
  /** The customer of a conversation writes. */
  hearFrom = (conversationId: number, content: string) =>
    this.order('customer-message', { conversationId, content })

  /** The requests of the app that have got a complete answer so far. */
  async calls(
    path = '',
  ): Promise<{ method: string; path: string; query: string; body: unknown; status: number }[]> {
    const reply = await this.request.get(`/sandbox/log?world=${this.world}`)
    const calls = (await reply.json()) as Awaited<ReturnType<Sandbox['calls']>>
    return calls.filter((call) => call.path.startsWith(path))
  }

  /** The same without the requests that only read. */
  async writes(path: string) {
    return (await this.calls(path)).filter(({ method }) => method !== 'GET')
  }

  async lastCode(): Promise<string> {
    const reply = await this.request.get(`/sandbox/codes?world=${this.world}`)
    return ((await reply.json()) as { code: string }[]).at(-1)?.code ?? ''
  }

  private async order(name: string, body: Record<string, unknown>): Promise<unknown> {
    const reply = await this.request.post(`/sandbox/${name}?world=${this.world}`, { data: body })
    return reply.json()
  }
}

/** Signs in through the sandbox, without the login page, and opens an address of the app. */
export async function openSignedIn(
  page: Page,
  address = '/pages/home/index',
  account = 'mia.chen@kestwyn.example',
) {
  const reply = await page.request.post('/api/user/login', {
    data: { phone: account, password: 'linen-140' },
    headers: { 'x-lang': 'en', 'product-code': 'Marvane' },
  })
  const { data } = (await reply.json()) as { data: { token: string; manager: object; expiresAt: number } }
  // After signing in, the app also knows the user's tenant.
  const user = { ...data.manager, tenantId: '318' }
  const session = { token: data.token, user, expiresAt: data.expiresAt }
  await page.addInitScript((record) => {
    // Store the session only once. Otherwise a reload would sign in a user who has signed out.
    if (sessionStorage.getItem('seeded')) return
    sessionStorage.setItem('seeded', '1')
    localStorage.setItem('vizozedar:mobile:session', JSON.stringify(record))
  }, session)
  await page.goto(`/#${address}`)
}

export const test = base.extend<{ sandbox: Sandbox; quietConsole: undefined }>({
  /**
   * Tests tap so fast that the app would ignore the second of two clicks as a double tap. So move the page's clock
   * forward by a second between them, except within a `dblclick`.
   */
  context: async ({ context }, use) => {
    await context.addInitScript(() => {
      let later = 0
      const now = performance.now.bind(performance)
      performance.now = () => now() + later
      const setApart = (click: MouseEvent) => {
        if (click.detail === 1) later += 1000
        Object.defineProperty(click, 'timeStamp', { value: click.timeStamp + later })
      }
      addEventListener('click', setApart, true)

      // Sheets appear at once. Playwright takes a sheet that is about to rise for one that stands still, and then
      // presses one of its buttons and releases another.
      const sheets = new CSSStyleSheet()
      sheets.replaceSync('.sheet { animation-duration: 0s !important }')
      document.adoptedStyleSheets.push(sheets)
    })
    await use(context)
  },
  /** This fixture also runs for tests that don't use it, so that each test has its own world. */
  sandbox: [
    async ({ context, request, baseURL }, use, { testId }) => {
      // Each run of a test needs a new name, since a server that is still running remembers the earlier worlds.
      const world = `${testId}-${Date.now()}`
      await context.addCookies([{ name: 'sandbox-world', value: world, url: baseURL ?? '' }])
      await use(new Sandbox(world, request))
    },
    { auto: true },
  ],
  /** Fails a test if the page logs an error or a warning. Failed requests don't count, since tests cause them. */
  quietConsole: [
    async ({ page }, use) => {
      const noise: string[] = []
      const hear = (text: string) => {
        if (
          !/Failed to load resource|WebSocket connection|dynamically imported module|preload CSS/.test(text)
        )
          noise.push(text)
      }
      page.on('pageerror', (error) => hear(String(error)))
      page.on('console', (message) => {
        if (['error', 'warning'].includes(message.type())) hear(message.text())
      })
      await use(undefined)
      // The page may still be loading data that the test changes on the way. That must not fail a test that has ended.
      await page.unrouteAll({ behavior: 'ignoreErrors' })
      expect(noise).toEqual([])
      // If the page hasn't loaded a text, it shows the text's key instead.
      expect(await page.locator('body').innerText()).not.toMatch(/\bmobile\.\w/)
    },
    { auto: true },
  ],
})

export { expect }
