import { expect, it } from 'vitest'
import { buildAutoFriendRules, readFriendRules } from './friendRules'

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
  expect(() => buildAutoFriendRules(groups('', ''), edit)).toThrow('mobile.required')
  expect(() => readFriendRules({ enabled: true })).toThrow('mobile.emptyResponse')
})
