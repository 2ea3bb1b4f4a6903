import { expect, it } from 'vitest'
import { findFormErrors } from './formErrors'

it('lets a stored text stay that is longer than a typed one may be', () => {
  const fields = [{ key: 'name', label: 'Name', required: true, max: 5 }]
  const wrongIn = (name: string) => Object.keys(findFormErrors(fields, { name }, { name: 'Curtains' }))
  expect(wrongIn('Curtains')).toEqual([])
  expect(wrongIn('Curtains 2')).toEqual(['name'])
  expect(wrongIn(' ')).toEqual(['name'])
})
