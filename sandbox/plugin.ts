import type { Server } from 'node:http'
import type { Connect, Plugin } from 'vite'
import { attachSandbox } from './server.ts'
import { accounts, password } from './story/accounts.ts'

/** Serves the sandbox at the same address as the app, both in development and with the built app. */
export function sandbox(): Plugin {
  const attach = (server: { middlewares: Connect.Server; httpServer: unknown }) => {
    const httpServer = server.httpServer as Server | null
    attachSandbox(server.middlewares, httpServer)
    httpServer?.once('listening', () => setTimeout(greet, 50))
  }
  return { name: 'sandbox', configureServer: attach, configurePreviewServer: attach }
}

function greet() {
  const rows = accounts.map(
    ({ email, regionCode, phone, about }) =>
      `    ${email.padEnd(30)} ${`${regionCode} ${phone}`.padEnd(17)} ${about}`,
  )
  console.log(`\n  Sign in with the password ${password} as\n${rows.join('\n')}`)
  console.log('  Verification codes appear here and on /sandbox/\n')
}
