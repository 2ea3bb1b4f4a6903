import { expect, test, vi } from 'vitest'
import { createOnce } from './createOnce'

test('finds the record whose answer was lost, and brings it in line with what was typed since', async () => {
  const records = [{ id: 1, name: 'Linen' }]
  const correct = vi.fn((id: string, name: string) => {
    records.find((one) => String(one.id) === id)!.name = name
    // Carried out, although its answer is lost as well.
    if (correct.mock.calls.length === 1) throw new Error('lost')
  })
  const { write, findLost } = createOnce(
    async (name: string) => {
      records.push({ id: 2, name })
      throw new Error('lost')
    },
    async (name) => records.filter((one) => one.name === name),
    correct,
  )
  expect(await findLost('Linen')).toBeUndefined()
  await expect(write('Linen')).rejects.toThrow('lost')
  expect(await findLost('Linen')).toEqual({ id: '2' })
  expect(correct).not.toHaveBeenCalled()

  await expect(findLost('Silk')).rejects.toThrow('lost')
  expect(await findLost('Silk')).toEqual({ id: '2' })
  expect(records).toEqual([
    { id: 1, name: 'Linen' },
    { id: 2, name: 'Silk' },
  ])

  // Changed back, it differs from the record by now.
  expect(await findLost('Linen')).toEqual({ id: '2' })
  expect(records[1]).toEqual({ id: 2, name: 'Linen' })
})
