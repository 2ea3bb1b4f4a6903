import { expect, it } from 'vitest'
import { applyEmailProvider, buildEmailConfig, defaultEmailConfig } from './settings'

it('sends the mail servers that are used, with ports as numbers', () => {
  const form = { ...defaultEmailConfig(), emailAddress: ' a@b.example ', authCode: ' ', pop3Port: '70000' }
  applyEmailProvider(form, 'tencent_enterprise')
  Object.assign(form, { smtpPort: '587', pop3Port: '70000' })
  const config = buildEmailConfig(form)
  expect(config).toMatchObject({ emailAddress: 'a@b.example', smtpPort: 587, imapPort: 993 })
  expect(Object.keys(config)).not.toContain('authCode')
  expect(Object.keys(config)).not.toContain('pop3Host')

  applyEmailProvider(form, 'gmail')
  expect(buildEmailConfig(form)).toEqual({
    provider: 'gmail',
    receiveProtocol: 'imap',
    emailAddress: 'a@b.example',
  })
})
