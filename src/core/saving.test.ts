import { expect, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import { translate } from '@/i18n/translate'
import { createOnce } from './createOnce'
import { RequestError } from './requestError'
import { useEdit } from './useEdit'

/** "tunnel": the server carries out the write, but its answer is lost, and reads fail from then on. */
type Line = 'good' | 'refused' | 'request lost' | 'answer lost' | 'tunnel' | 'offline'

const lost = (isRead: boolean) =>
  Object.assign(new RequestError('Connection failed', { requestDispatched: true }), { isRead })

/** Simulates a server behind a bad connection. */
function openLine() {
  const state = { line: 'good' as Line, writes: 0 }
  const read = async <Answer>(answer: () => Answer) => {
    if (state.line === 'offline') throw lost(true)
    return Promise.resolve(answer())
  }
  const write = async <Answer>(run: () => Answer) => {
    state.writes++
    if (state.line === 'refused')
      throw new RequestError('Refused', { requestDispatched: true, statusCode: 400 })
    const answer = state.line === 'request lost' ? undefined : run()
    if (state.line === 'good') return Promise.resolve(answer)
    if (state.line === 'tunnel') state.line = 'offline'
    throw lost(false)
  }
  return { state, read, write }
}

interface Team {
  name: string
  note: string
  members: number[]
}
interface Save {
  typed?: Partial<Team>
  /** What a colleague has saved since the form was opened. */
  colleague?: Partial<Team>
  /** True if the page reads the record again before the user saves, "late" if the page does so during the save. */
  reread?: boolean | 'late'
  line?: Line
  fails?: string
}

test.each<[string, Save[], after: Partial<Team>, writes: number, goesLive?: true | (keyof Team)[]]>([
  [
    'what a colleague changed stays',
    [{ typed: { name: 'B' }, colleague: { note: 'theirs' } }],
    { name: 'B', note: 'theirs' },
    1,
  ],
  [
    'of two changes to one field the later counts',
    [{ typed: { name: 'B' }, colleague: { name: 'C' } }],
    { name: 'B' },
    1,
  ],
  [
    'a text that both have written at is replaced only after it was told',
    [{ typed: { note: 'mine' }, colleague: { note: 'theirs' }, fails: 'mobile.changedByBoth' }, {}],
    { note: 'mine' },
    1,
  ],
  [
    'also when the page has read it anew behind the user’s own text',
    [
      {
        typed: { note: 'mine' },
        colleague: { note: 'theirs' },
        reread: true,
        fails: 'mobile.changedByBoth',
      },
      {},
    ],
    { note: 'mine' },
    1,
  ],
  [
    'what goes live as a whole does so only after any change of a colleague’s was told',
    [{ typed: { name: 'B' }, colleague: { members: [9] }, fails: 'mobile.changedMeanwhile' }, {}],
    { name: 'B', members: [9] },
    1,
    true,
  ],
  [
    'the order of a set is nothing that has to be told',
    [{ typed: { name: 'B' }, colleague: { members: [3, 2, 1] } }],
    { name: 'B', members: [3, 2, 1] },
    1,
    true,
  ],
  [
    'of what goes live only in part, no other change is told',
    [
      { typed: { name: 'B' }, colleague: { members: [9] } },
      { typed: { name: 'C' }, colleague: { note: 'theirs' }, fails: 'mobile.changedMeanwhile' },
    ],
    { name: 'B', members: [9], note: 'theirs' },
    1,
    ['note'],
  ],
  [
    'what the page shows needn’t be told',
    [{ typed: { name: 'B' }, colleague: { note: 'theirs' }, reread: true }],
    { name: 'B', note: 'theirs' },
    1,
    true,
  ],
  [
    'what the page reads only while it saves has to be told',
    [
      {
        typed: { name: 'B' },
        colleague: { note: 'theirs' },
        reread: 'late',
        fails: 'mobile.changedMeanwhile',
      },
      {},
    ],
    { name: 'B', note: 'theirs' },
    1,
    true,
  ],
  [
    'of a set, only the members that were given and taken here change',
    [{ typed: { members: [1, 2, 4] }, colleague: { members: [2, 3, 9] } }],
    { members: [2, 9, 4] },
    1,
  ],
  [
    'also when the page reads the set while it is saved',
    [{ typed: { members: [1, 2, 4] }, colleague: { members: [2, 3, 9] }, reread: 'late' }],
    { members: [2, 9, 4] },
    1,
  ],
  ['another order is a change, too', [{ typed: { members: [3, 1, 2] } }], { members: [3, 1, 2] }, 1],
  [
    'a lost answer is no trouble when the record holds what was sent',
    [{ typed: { name: 'B' }, line: 'answer lost' }],
    { name: 'B' },
    1,
  ],
  [
    'nobody can tell whether a record arrived that was sent unchanged',
    [{ line: 'request lost', fails: 'Connection' }, {}],
    { name: 'A' },
    2,
  ],
  [
    'what was carried out in a tunnel isn’t sent again',
    [{ typed: { name: 'B' }, line: 'tunnel', fails: 'Connection' }, {}],
    { name: 'B' },
    1,
  ],
  [
    'what was carried out in a tunnel is sent again once it was changed back',
    [
      { typed: { name: 'B', members: [1, 2, 4] }, line: 'tunnel', fails: 'Connection' },
      { typed: { name: 'A', members: [1, 2, 3] } },
    ],
    { name: 'A', members: [1, 2, 3] },
    2,
  ],
  [
    'what was refused and changed back is free for a colleague',
    [
      { typed: { name: 'B' }, line: 'refused', fails: 'Refused' },
      { typed: { name: 'A', note: 'mine' }, colleague: { name: 'C' } },
    ],
    { name: 'C', note: 'mine' },
    2,
  ],
  [
    'what was saved is free for a colleague',
    [{ typed: { name: 'B' } }, { typed: { note: 'mine' }, colleague: { name: 'C' } }],
    { name: 'C', note: 'mine' },
    2,
  ],
  [
    'nothing is sent while the record can’t be read',
    [{ typed: { name: 'B' }, line: 'offline', fails: 'Connection' }],
    { name: 'A' },
    0,
  ],
])('%s', async (_, saves, after, writes, goesLive) => {
  const { state, read, write } = openLine()
  let record: Team = { name: 'A', note: '', members: [1, 2, 3] }
  const page = shallowRef(record)
  const edit = useEdit(page, {
    read: () => read(() => record),
    write: (edited) => write(() => (record = edited)),
    shared: ['note'],
    goesLive,
  })
  for (const { typed, colleague, reread, line = 'good', fails } of saves) {
    Object.assign(edit.values, typed)
    record = { ...record, ...colleague }
    if (reread === true) page.value = record
    state.line = line
    const saving = edit.save()
    if (reread === 'late') page.value = record
    if (fails) await expect(saving).rejects.toThrow(fails)
    else await saving
    expect(edit.isChanged).toBe(Boolean(typed && fails))
  }
  expect(record).toMatchObject(after)
  expect(state.writes).toBe(writes)
})

interface Creation {
  sent: { name: string; note: string }
  line?: Line
  fails?: 'writeUnconfirmed' | 'savedBefore'
  /** A record that a colleague creates before the next try. */
  colleague?: Creation['sent']
}
const mine = { name: 'Weekend', note: 'mine' }
const theirs = { name: 'Weekend', note: 'theirs' }
const fairs = { name: 'Fairs', note: 'mine' }

test.each<[string, Creation[], after: Creation['sent'][]]>([
  ['a record whose answer was lost isn’t made twice', [{ sent: mine, line: 'answer lost' }], [mine]],
  ['nor after a tunnel', [{ sent: mine, line: 'tunnel', fails: 'writeUnconfirmed' }, { sent: mine }], [mine]],
  [
    'a colleague’s record that only looks alike isn’t taken for it',
    [{ sent: mine, line: 'request lost', fails: 'writeUnconfirmed', colleague: theirs }, { sent: mine }],
    [theirs, mine],
  ],
  [
    'after a change one is told of the lost record before another is made',
    [
      { sent: mine, line: 'tunnel', fails: 'writeUnconfirmed' },
      { sent: fairs, fails: 'savedBefore' },
      { sent: fairs },
    ],
    [mine, fairs],
  ],
  [
    'also when it arrived so late that the next try was refused for it',
    [
      { sent: mine, line: 'request lost', fails: 'writeUnconfirmed' },
      { sent: mine, line: 'refused', colleague: mine },
      { sent: fairs, fails: 'savedBefore' },
    ],
    [mine],
  ],
  [
    'two of the same can be made on purpose, and the older one isn’t taken for the newer',
    [{ sent: mine }, { sent: mine, line: 'request lost', fails: 'writeUnconfirmed' }, { sent: mine }],
    [mine, mine],
  ],
])('%s', async (_, tries, after) => {
  const { state, read, write } = openLine()
  const records: (Creation['sent'] & { id: number })[] = []
  const add = (sent: Creation['sent']) => records[records.push({ ...sent, id: records.length + 1 }) - 1]
  const create = createOnce(
    (sent: Creation['sent']) => write(() => add(sent)),
    () => read(() => records),
  )
  for (const { sent, line = 'good', fails, colleague } of tries) {
    state.line = line
    const creating = create(sent)
    if (line === 'refused') await expect(creating).rejects.toThrow('Refused')
    else if (fails)
      expect(await creating.catch(({ message }: Error) => translate(message))).toBe(
        translate(`mobile.${fails}`),
      )
    else expect(records[Number((await creating).id) - 1]).toMatchObject(sent)
    if (colleague) add(colleague)
  }
  expect(records).toMatchObject(after)
})

test('a record can be created although its list can’t be read, unless the server is away or the session over', async () => {
  const send = vi.fn().mockResolvedValue({ id: 5 })
  const refused = new RequestError('Refused', { requestDispatched: true, statusCode: 403 })
  for (const failure of [refused, new Error('mobile.emptyResponse')])
    await expect(createOnce(send, () => Promise.reject(failure))({ name: 'A' })).resolves.toMatchObject({
      id: '5',
    })
  const expired = new RequestError('Log in again', { requestDispatched: true, statusCode: 401 })
  const hotel = new RequestError('No data', { requestDispatched: true, isUnconfirmed: true, statusCode: 200 })
  for (const failure of [lost(true), expired, hotel])
    await expect(createOnce(send, () => Promise.reject(failure))({ name: 'A' })).rejects.toBe(failure)
  expect(send).toHaveBeenCalledTimes(2)
})

test('whoever tries again is told of a record that may be the lost one', async () => {
  const records: { id: number; name: string }[] = []
  const send = vi.fn((sent: { name: string }) => {
    records.push({ id: records.length + 1, ...sent })
    return records.length > 1 ? Promise.resolve({ id: records.length }) : Promise.reject(lost(false))
  })
  const list = vi.fn(() => Promise.resolve(records)).mockRejectedValueOnce(new Error('mobile.emptyResponse'))
  const create = createOnce(send, list)
  await expect(create({ name: 'A' })).rejects.toThrow(translate('mobile.writeUnconfirmed'))
  await expect(create({ name: 'A' })).rejects.toThrow('mobile.savedBefore')
  expect(send).toHaveBeenCalledTimes(1)
  await expect(create({ name: 'A' })).resolves.toMatchObject({ id: '2' })
})
