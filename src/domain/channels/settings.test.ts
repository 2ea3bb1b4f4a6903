import { expect, it } from 'vitest'
import { buildAutoFriendRules, readFriendRules } from './friendRules'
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

it('changes one greeting for all groups, and leaves different ones alone', () => {
  const groups = (...texts: string[]) =>
    readFriendRules({
      enabled: false,
      allocationStrategy: 'RANDOM',
      dailyLimit: 20,
      intervalMinSeconds: 0,
      intervalMaxSeconds: 5,
      verificationGroups: texts.map((verifyText) => ({
        channelIds: [1],
        sourceChannelTypes: ['web'],
        verifyText,
      })),
    })
  const edit = { enabled: true, dailyLimit: 100 }
  const greetings = (rules: ReturnType<typeof groups>) =>
    rules.verificationGroups.map((group) => group.verifyText)
  expect(greetings(buildAutoFriendRules(groups('Hi', 'Hi'), { ...edit, greeting: ' Hello ' }))).toEqual([
    'Hello',
    'Hello',
  ])
  expect(greetings(buildAutoFriendRules(groups('Hi', 'Ho'), edit))).toEqual(['Hi', 'Ho'])
  for (const refused of [
    { ...edit, greeting: 'Hello' },
    { ...edit, dailyLimit: 101 },
    { ...edit, dailyLimit: 2.5 },
  ])
    expect(() => buildAutoFriendRules(groups('Hi', 'Ho'), refused)).toThrow('mobile.required')
  expect(() => readFriendRules({ enabled: true })).toThrow('mobile.emptyResponse')
})
