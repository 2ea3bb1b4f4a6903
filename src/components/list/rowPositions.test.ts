import { describe, expect, it } from 'vitest'
import { RowPositions } from './rowPositions'

/** A hundred rows "0", "1", … of 50 px each. */
function makeRows(): { keys: string[]; positions: RowPositions } {
  const keys = Array.from({ length: 100 }, (_, index) => String(index))
  const positions = new RowPositions()
  positions.setRows(keys, undefined)
  positions.measure(
    keys.map((key) => [key, 50]),
    { top: 0, bottom: 500 },
  )
  return { keys, positions }
}

const topOf = (positions: RowPositions, key: string) => positions.topOf(positions.indexOf(key) ?? -1)
/** Rows "20" to "24" are on the screen. */
const view = { top: 1010, bottom: 1240 }

describe('the rows on the screen stay where they are', () => {
  const reorders: [name: string, change: (keys: string[]) => string[], stays: string][] = [
    ['older rows come first', (keys) => ['a', 'b', 'c', ...keys], '20'],
    ['rows above go', (keys) => keys.slice(10), '20'],
    [
      'the first one on the screen rises to the top',
      (keys) => ['20', ...keys.filter((key) => key !== '20')],
      '21',
    ],
    ['one on the screen goes', (keys) => keys.filter((key) => key !== '21'), '23'],
  ]
  it.each(reorders)('when %s', (_, change, stays) => {
    const { keys, positions } = makeRows()
    const before = topOf(positions, stays)
    positions.setRows(change(keys), view)
    expect(topOf(positions, stays)).toBe(before)
  })

  it('when rows above turn out taller, and when the list is scrolled by what `settle` returns', () => {
    const { positions } = makeRows()
    positions.measure(
      [
        ['3', 80],
        ['19', 20],
        ['22', 90],
      ],
      view,
    )
    expect([topOf(positions, '20'), topOf(positions, '23')]).toEqual([1000, 1190])
    expect(positions.shift).toBe(0)

    positions.measure([['4', 75]], view)
    expect([positions.topOf(0), topOf(positions, '20')]).toEqual([-25, 1000])
    expect(positions.settle()).toBe(25)
    expect([positions.topOf(0), topOf(positions, '20')]).toEqual([0, 1025])
  })

  it('when a long one closes that begins above the screen', () => {
    const { positions } = makeRows()
    positions.measure([['19', 800]], undefined)
    // The end of row "19" is on the screen, then row "20".
    const screen = { top: 1500, bottom: 2000 }
    const before = topOf(positions, '20')
    positions.measure([['19', 50]], screen)
    expect(topOf(positions, '20')).toBe(before)
  })

  it('when new rows among them are measured for the first time', () => {
    const { keys, positions } = makeRows()
    positions.setRows(['new', ...keys], { top: -10, bottom: 300 })
    positions.measure([['new', 130]], { top: -10, bottom: 300 })
    expect(topOf(positions, '0')).toBe(0)
    expect(topOf(positions, 'new')).toBe(-130)
  })
})

it('finds the rows that reach into a stretch, and counts unknown ones with the average', () => {
  const positions = new RowPositions()
  expect(positions.between({ top: 0, bottom: 800 })).toEqual([])
  positions.setRows(['a', 'b', 'c', 'd'], undefined)
  positions.measure(
    [
      ['a', 10],
      ['b', 30],
    ],
    { top: 0, bottom: 800 },
  )
  expect(positions.height).toBe(80)
  expect(positions.between({ top: 10, bottom: 45 })).toEqual([1, 2])
  expect(positions.between({ top: -500, bottom: -100 })).toEqual([0])
  expect(positions.between({ top: 900, bottom: 2000 })).toEqual([3])
})
