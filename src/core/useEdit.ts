import { computed, type MaybeRefOrGetter, reactive, shallowReactive, shallowRef, toValue, watch } from 'vue'
import { translateErrorKey } from '@/i18n/errors'
import { assertIdentityScope, getIdentityScope } from './identityScope'
import { isSame } from './records'
import { RequestError } from './requestError'
import { isUnconfirmed } from './useWrite'

/** How a record is read and written that colleagues change, too. */
export interface RecordAccess<Fields extends object> {
  /** The record as it stands on the server; undefined when it is gone. `opened` tells which one is meant. */
  read: (opened: Fields) => Promise<Fields | undefined>
  /** Writes the newest record with the user's changes in it. `changes` are these alone. */
  write: (edited: Fields, changes: Partial<Fields>) => Promise<unknown>
  /** Long texts: what a colleague has written there meanwhile is replaced only after the user has heard of it. */
  shared?: readonly (keyof Fields)[]
  /** The record goes live, or these fields of it, so that whatever a colleague has changed there has to be seen first. */
  goesLive?: boolean | readonly (keyof Fields)[]
}

export interface Edit<Fields extends object> {
  /**
   * What the form shows and changes, field by field. Lists in it are replaced, never changed in place. Those of ids or
   * names are sets: when a colleague changes one, too, the members given and taken on both sides count.
   */
  values: Fields
  /** Something is still to be saved. */
  readonly isChanged: boolean
  /**
   * Saves what was changed, or fails with the reason. One of several steps is given the identity scope in which the
   * first one began.
   */
  save: (scope?: number) => Promise<true>
  /** Back to what was read last. */
  reset: () => void
}

const isSet = (value: unknown): value is unknown[] =>
  Array.isArray(value) && value.every((member) => typeof member !== 'object')

/** Whether two versions of a field say the same, in whatever order the members of a set stand. */
const saysSame = (one: unknown, other: unknown) =>
  isSet(one) && isSet(other) ? isSame([...one].sort(), [...other].sort()) : isSame(one, other)

/** The fields of a record that differ from those of another. */
function findDifferences<Fields extends object>(record: Fields, other: object): Partial<Fields> {
  const others = new Map(Object.entries(other))
  const isOwn = ([name, value]: [string, unknown]) => !isSame(value, others.get(name))
  return Object.fromEntries(Object.entries(record).filter(isOwn)) as Partial<Fields>
}
const isEmpty = (record: object) => !Object.keys(record).length

/** What was given and taken here, done to the newest set. `known` are those that it was changed from. */
function mergeSet(mine: unknown[], newest: unknown[], known: unknown[][]): unknown[] {
  const isTaken = (member: unknown) => !mine.includes(member) && known.some((set) => set.includes(member))
  const isGiven = (member: unknown) => !newest.includes(member) && !known.every((set) => set.includes(member))
  return [...newest.filter((member) => !isTaken(member)), ...mine.filter(isGiven)]
}

/**
 * What the user makes of a record. Only what was changed here is kept as such, field by field. All else follows the
 * server, also in what is written, so that nobody's work is undone.
 *
 *   const edit = useEdit(team, {
 *     read: async ({ id }) => (await loadTeams()).find((one) => one.id === id),
 *     write: ({ id, name, enable }) => teamApi.updateTeam({ ID: id, name, enable }),
 *   })
 *   const saving = useWrite(edit.save, { menu: 'team' })
 *
 * A record that is given as it is stays the one that was opened, whatever its list shows later. A getter is for pages
 * that read theirs anew, and a new record has no `access`: `createOnce` makes it from the values.
 */
export function useEdit<Fields extends object>(
  opened: MaybeRefOrGetter<Fields>,
  access?: RecordAccess<Fields>,
): Edit<Fields> {
  const source = computed(() => toValue(opened))
  const stored = shallowRef(source.value)
  /** What the user has seen of it. Where something was changed here, `stored` may be newer. */
  let seen = source.value
  const values = shallowReactive({ ...stored.value })
  /** What was sent without a plain answer. The server may hold it, so these fields count as changed until it is known. */
  const doubtful = shallowRef<Partial<Fields>>({})

  function findChanges(): Partial<Fields> {
    const changes = findDifferences(values, stored.value)
    for (const name of Object.keys(doubtful.value) as (keyof Fields)[]) changes[name] = values[name]
    return changes
  }

  function merge(newest: Fields, changes = findChanges()): Fields {
    const merged = { ...newest, ...changes }
    for (const name of Object.keys(changes) as (keyof Fields)[]) {
      const [mine, theirs, ...known] = [changes, newest, stored.value, doubtful.value].map((one) => one[name])
      if (isSet(mine) && isSet(theirs) && !isSame(theirs, known[0]))
        merged[name] = mergeSet(mine, theirs, known.filter(isSet)) as Fields[keyof Fields]
    }
    return merged
  }

  function show(fields: Fields) {
    for (const name of Object.keys(values)) if (!(name in fields)) Reflect.deleteProperty(values, name)
    Object.assign(values, fields)
  }
  function follow(newest: Fields) {
    show(merge(newest))
    stored.value = seen = newest
  }
  function followPage(newest: Fields) {
    const covered = Object.keys(findChanges()).map((name) => [name, seen[name as keyof Fields]])
    follow(newest)
    seen = { ...newest, ...Object.fromEntries(covered) }
  }
  watch(source, followPage, { flush: 'sync' })
  watch(getIdentityScope, reset, { flush: 'sync' })

  async function save(scope = getIdentityScope()): Promise<true> {
    const { read, write, shared = [], goesLive } = access!
    async function readNewest() {
      const newest = await read(stored.value)
      assertIdentityScope(scope)
      if (!newest)
        throw new RequestError(translateErrorKey('errors.request.not_found'), {
          requestDispatched: true,
          statusCode: 404,
        })
      return newest
    }
    const changes = findChanges()
    const isSaved = (record: Fields) => isEmpty(findDifferences(merge(record, changes), record))
    const before = doubtful.value

    const newest = await readNewest()
    const known = [seen, before, values]
    const isForeign = (name: keyof Fields) =>
      !known.some((one) => name in one && saysSame(one[name], newest[name]))
    const live = goesLive === true ? (Object.keys(newest) as (keyof Fields)[]) : goesLive || []
    const foreign = [...live, ...shared.filter((name) => name in changes)].filter(isForeign)
    if (foreign.length) {
      // Whoever tries again has heard of it.
      follow(newest)
      // What was changed here, too, covers the colleague's version.
      const isCovered = foreign.some((name) => name in changes && !isSet(newest[name]))
      throw new Error(isCovered ? 'mobile.changedByBoth' : 'mobile.changedMeanwhile')
    }
    // Only the answer to the try before was lost.
    if (!isEmpty(before) && isSaved(newest)) return settle(newest)

    const edited = merge(newest, changes)
    doubtful.value = { ...before, ...changes }
    try {
      await write(edited, changes)
      return settle(edited)
    } catch (failure) {
      if (!isUnconfirmed(failure)) {
        doubtful.value = before
        throw failure
      }
      // What was sent as it stood looks the same either way.
      if (isEmpty(changes)) throw failure
      const now = await readNewest().catch(() => undefined)
      if (now && isSaved(now)) return settle(now)
      throw failure
    }
  }

  function settle(saved: Fields): true {
    follow(saved)
    doubtful.value = {}
    return true
  }

  function reset() {
    doubtful.value = {}
    show(stored.value)
    seen = stored.value
  }

  return reactive({
    values: computed({ get: () => values, set: (next) => void Object.assign(values, next) }),
    isChanged: computed(() => !isEmpty(findChanges())),
    save,
    reset,
  })
}
