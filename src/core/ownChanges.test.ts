import { expect, it } from 'vitest'
import { OwnChanges } from './ownChanges'

it('what a colleague changed stays, and what was changed back after a failed try is sent again', () => {
  const changes = new OwnChanges()
  const before = { name: 'Lamp', price: '9', methods: ['card'] }
  const renamed = { ...before, name: 'Reading lamp' }
  expect(changes.mergeInto({ ...before, price: '8' }, before, { ...before, price: '12' })).toEqual({
    ...before,
    price: '12',
  })
  // The failed try was carried out.
  expect(changes.mergeInto({ ...renamed, price: '12' }, before, { ...before })).toEqual(renamed)
  changes.forget()
  expect(changes.mergeInto({ ...renamed, price: '7' }, before, before)).toEqual({ ...renamed, price: '7' })
})
