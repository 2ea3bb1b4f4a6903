import { describe, expect, it } from 'vitest'
import { isCustomerAvatarEvent, pickAvatarImageUrl, pickCustomerAvatar, readCustomerAvatarUrl } from './photo'
import { normalizeCustomerAvatar, validateAvatarUpdate } from './photoAnswer'

const conversation = (photo: object) => ({ customerId: 12, ...photo })

describe('the photo of a chat', () => {
  it.each([
    [
      'the newer of two',
      [
        conversation({ customerAvatarUrl: 'a', customerAvatarVersion: 2 }),
        { customer: { ID: 12, avatarUrl: 'b', avatarVersion: 3 } },
      ],
      ['b', 3],
    ],
    [
      'the first of equals',
      [
        conversation({ customerAvatarUrl: 'a', customerAvatarVersion: 2 }),
        { customer: { ID: 12, avatarUrl: 'b', avatarVersion: 2 } },
      ],
      ['a', 2],
    ],
    [
      'not that of another customer',
      [
        conversation({ customerAvatarUrl: 'a', customerAvatarVersion: 2 }),
        { customer: { ID: 13, avatarUrl: 'b', avatarVersion: 3 } },
      ],
      ['a', 2],
    ],
    [
      'none after it was removed',
      [
        conversation({ customerAvatarUrl: '', customerAvatarVersion: 4 }),
        { customer: { ID: 12, avatarUrl: 'b', avatarVersion: 3 } },
      ],
      ['', 4],
    ],
    ['one without a version', [{ customer: { id: 12, avatar: ' c ' } }, undefined], ['c', 0]],
    [
      'the last one read, in the same version',
      [
        conversation({ avatarUrl: 'a', avatarVersion: 2 }),
        {},
        { customerId: 12, avatarUrl: 'n', avatarVersion: 2 },
      ],
      ['n', 2],
    ],
    [
      'not the last one read, in an older version',
      [
        conversation({ avatarUrl: 'a', avatarVersion: 2 }),
        {},
        { customerId: 12, avatarUrl: 'n', avatarVersion: 1 },
      ],
      ['a', 2],
    ],
    [
      "the group's",
      [
        conversation({ avatarUrl: 'a', avatarVersion: 2 }),
        { conversation: { conversationType: 'group' }, group: { groupAvatarUrl: 'g' } },
      ],
      ['g', 0],
    ],
  ])('is %s', (_, [first, second, override], [avatarUrl, avatarVersion]) => {
    expect(pickCustomerAvatar(first, second, override)).toEqual({ avatarUrl, avatarVersion })
  })
})

it('reads the pictures of senders and bots, and none from blanks or bare names', () => {
  expect(readCustomerAvatarUrl({ avatarUrl: '   ', avatar: 'x' })).toBeUndefined()
  expect(readCustomerAvatarUrl({ avatarUrl: '', avatar: ' x ' })).toBe('x')
  expect(pickAvatarImageUrl({ icon: 'robot.png', avatar: './a.png' })).toBe('./a.png')
  expect(pickAvatarImageUrl({ icon: 'robot.png' })).toBeUndefined()
})

describe('an answer about the photo', () => {
  it('counts for its own customer only', () => {
    expect(normalizeCustomerAvatar(12, { customer: { ID: '12', avatar: ' a ' } })).toEqual({
      customerId: 12,
      avatarUrl: 'a',
      avatarVersion: 0,
    })
    for (const detail of [{ customer: { ID: '12', id: 13 } }, { customer: {} }, { ID: 12 }])
      expect(() => normalizeCustomerAvatar(12, detail)).toThrow('mobile.emptyResponse')
  })

  const uploaded = { customerId: 12, avatarVersion: 5, avatarUrl: 'https://files.example/a.png' }
  it.each([
    [uploaded, uploaded.avatarUrl, false],
    [{ ...uploaded, avatarUrl: '/a.png', canEditAvatar: 'true' }, '/a.png', false],
    [{ customer: { ID: 12 }, avatarUrl: '', canEditAvatar: true }, '', true],
  ])('%j is taken', (answer, avatarUrl, canEditAvatar) => {
    expect(validateAvatarUpdate(12, answer)).toMatchObject({ avatarUrl, canEditAvatar })
  })

  it.each([
    { ...uploaded, avatarVersion: 0 },
    { ...uploaded, customerId: 13 },
    { ...uploaded, avatarUrl: '' },
    { ...uploaded, avatarUrl: '//files.example/a.png' },
    { ...uploaded, avatarUrl: 'ftp://files.example/a.png' },
    { ...uploaded, avatarUrl: 'https://files.example/a b.png' },
    { ...uploaded, avatarUrl: 'https://user:word@files.example/a.png' },
    { ...uploaded, avatarUrl: 'javascript:alert(1)' },
    null,
  ])('%j is refused', (answer) => {
    expect(() => validateAvatarUpdate(12, answer)).toThrow('mobile.customerAvatar.invalid')
  })

  it('is announced with a version', () => {
    expect(isCustomerAvatarEvent({ customerId: 12, avatarVersion: 1 }, 12)).toBe(true)
    expect(isCustomerAvatarEvent({ customerId: 12, avatarVersion: 0 }, 12)).toBe(false)
  })
})
