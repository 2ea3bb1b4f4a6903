import type { EmailChannelConfig, TelegramChannelConfig } from '@/api/channels'
import { installation } from '@/core/installation'

/** The values of the form for an e-mail account. Ports are strings once the user has typed them. */
export interface EmailForm {
  provider: string
  receiveProtocol: string
  emailAddress: string
  authCode: string
  smtpHost: string
  smtpPort: number | string
  imapHost: string
  imapPort: number | string
  pop3Host: string
  pop3Port: number | string
}

const presets = new Map(
  Object.entries(installation.mailDomains).map(([provider, domain]) => [
    provider,
    {
      smtpHost: `smtp.${domain}`,
      smtpPort: 465,
      imapHost: `imap.${domain}`,
      imapPort: 993,
      pop3Host: `pop.${domain}`,
      pop3Port: 995,
    },
  ]),
)

export function defaultEmailConfig(): EmailForm {
  const form = { receiveProtocol: 'imap', emailAddress: '', authCode: '' } as EmailForm
  applyEmailProvider(form, 'aliyun_enterprise')
  return form
}

/** Fills in the provider's mail servers. For Gmail, the form needs none: our server knows them. */
export function applyEmailProvider(form: EmailForm, provider: string): void {
  Object.assign(form, presets.get(provider), { provider })
}

export const isPort = (port: unknown): boolean => {
  const number = Number(port)
  return Number.isInteger(number) && number >= 1 && number <= 65_535
}

export function buildEmailConfig(form: EmailForm): EmailChannelConfig {
  const { provider, receiveProtocol } = form
  const authCode = form.authCode.trim()
  const config = {
    provider,
    receiveProtocol,
    emailAddress: form.emailAddress.trim(),
    ...(authCode && { authCode }),
  }
  if (provider === 'gmail') return config
  const server = (host: string, port: number | string) => [host.trim(), Number(port)] as const
  const [smtpHost, smtpPort] = server(form.smtpHost, form.smtpPort)
  const [imapHost, imapPort] = server(form.imapHost, form.imapPort)
  const [pop3Host, pop3Port] = server(form.pop3Host, form.pop3Port)
  const isImap = receiveProtocol === 'imap'
  return {
    ...config,
    smtpHost,
    smtpPort,
    // Send the mail server of the unused protocol only if both its host and port are filled in.
    ...((isImap || (imapHost && isPort(imapPort))) && { imapHost, imapPort }),
    ...((!isImap || (pop3Host && isPort(pop3Port))) && { pop3Host, pop3Port }),
  }
}

/** The bot answers private messages, but never in Telegram's groups and channels. */
export const buildTelegramConfig = (botToken: string): TelegramChannelConfig => ({
  botToken,
  allowPrivate: true,
  allowGroup: false,
  allowChannel: false,
})
