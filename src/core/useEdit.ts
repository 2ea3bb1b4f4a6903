import { computed, type MaybeRefOrGetter, reactive, shallowReactive, shallowRef, toValue, watch } from 'vue'
import { translateErrorKey } from '@/i18n/errors'
import { assertIdentityScope, getIdentityScope } from './identityScope'
import { isSame } from './records'
import { isUnconfirmed, RequestError } from './requestError'

/** How to read and write a record that colleagues can change at the same time. */
export interface RecordAccess<Fields extends object> {
  /** Reads the newest version of `opened` from the server; undefined if the record no longer exists. */
  read: (opened: Fields) => Promise<Fields | undefined>
  /**
   * Saves the record. `edited` is the newest version with the user's changes, `changes` are only the changed fields.
   */
  write: (edited: Fields, changes: Partial<Fields>) => Promise<unknown>
  /** Fields with long texts. If a colleague has changed such a text meanwhile, the user is told before replacing it. */
  shared?: readonly (keyof Fields)[]
  /**
   * True if saving publishes the whole record, a list if it publishes only these fields. If a colleague has changed one
   * of them, the user must see the change before saving.
   */
  goesLive?: boolean | readonly (keyof Fields)[]
}

export interface Edit<Fields extends object> {
  /**
   * The fields that the form shows and changes. To change a list, assign a new one: changes inside a list aren't
   * noticed. Lists of ids or names are sets: if a colleague changes the same set, the additions and removals of both
   * people count.
   */
  values: Fields
  /** Whether there are unsaved changes. */
  readonly isChanged: boolean
  /**
   * Saves the changes, or throws the reason why it can't. If saving is one of several steps, call `getIdentityScope`
   * before the first step and pass the result.
   */
  save: (scope?: number) => Promise<true>
  /** Discards the changes and shows the version that was read last. */
  reset: () => void
}

const isSet = (value: unknown): value is unknown[] =>
  Array.isArray(value) && value.every((member) => typeof member !== 'object')

/** Whether two versions of a field are equal. The order of a set's members doesn't matter. */
const saysSame = (one: unknown, other: unknown) =>
  isSet(one) && isSet(other) ? isSame([...one].sort(), [...other].sort()) : isSame(one, other)

/** The fields of `record` whose values differ from those of `other`. */
function findDifferences<Fields extends object>(record: Fields, other: object): Partial<Fields> {
  const others = new Map(Object.entries(other))
  const isOwn = ([name, value]: [string, unknown]) => !isSame(value, others.get(name))
  return Object.fromEntries(Object.entries(record).filter(isOwn)) as Partial<Fields>
}
const isEmpty = (record: object) => !Object.keys(record).length

/** Applies the user's additions and removals to the newest set. `known` are the versions that the user started from. */
function mergeSet(mine: unknown[], newest: unknown[], known: unknown[][]): unknown[] {
  const isTaken = (member: unknown) => !mine.includes(member) && known.some((set) => set.includes(member))
  const isGiven = (member: unknown) => !newest.includes(member) && !known.every((set) => set.includes(member))
  return [...newest.filter((member) => !isTaken(member)), ...mine.filter(isGiven)]
}

/**
 * Holds the user's changes to a record. Only the fields that the user has changed replace those on the server. All
 * others keep the server's newest value, so that saving doesn't undo a colleague's work.
 *
 *   const edit = useEdit(team, {
 *     read: async ({ id }) => (await loadTeams()).find((one) => one.id === id),
 *     write: ({ id, name, enable }) => teamApi.updateTeam({ ID: id, name, enable }),
 *   })
 *   const saving = useWrite(edit.save, { menu: 'team' })
 *
 * Pass `opened` as a getter if the form should show the newest version whenever the page reads the record again. For a
 * new record, leave out `access` and pass `values` to `createOnce`.
 */
export function useEdit<Fields extends object>(
  opened: MaybeRefOrGetter<Fields>,
  access?: RecordAccess<Fields>,
): Edit<Fields> {
  const source = computed(() => toValue(opened))
  const stored = shallowRef(source.value)
  /** The version that the user has seen. `stored` can be newer in fields that the user has changed in the form. */
  let seen = source.value
  const values = shallowReactive({ ...stored.value })
  /** Fields of a request whose answer was lost. They count as changed until it is known whether they are saved. */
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
    const before = doubtful.value
    // Remember now what the user has seen: while the save is running, the page may read a newer version of the record.
    const known = [seen, before, { ...values }]
    const newest = await readNewest()
    const changes = findChanges()
    const isSaved = (record: Fields) => isEmpty(findDifferences(merge(record, changes), record))
    const isForeign = (name: keyof Fields) =>
      !known.some((one) => name in one && saysSame(one[name], newest[name]))
    const live = goesLive === true ? (Object.keys(newest) as (keyof Fields)[]) : goesLive || []
    const foreign = [...live, ...shared.filter((name) => name in changes)].filter(isForeign)
    if (foreign.length) {
      // The error below tells the user of the colleague's change. `follow` marks the change as seen, so that the next
      // try isn't refused for the same reason.
      follow(newest)
      // In a field that both have changed, the form shows the user's version and hides the colleague's.
      const isCovered = foreign.some((name) => name in changes && !isSet(newest[name]))
      throw new Error(isCovered ? 'mobile.changedByBoth' : 'mobile.changedMeanwhile')
    }
    // If the server has carried out the previous try and only its answer was lost, don't send the changes again.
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
      // Without a change, the record can't show whether the server has saved it.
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
