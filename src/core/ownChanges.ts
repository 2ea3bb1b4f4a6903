const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/**
 * For records that are written whole although colleagues may change them, too: only what was changed here takes the place
 * of what the server holds by now. What was sent once may stand there although the try failed, so it counts as changed
 * also when it was changed back.
 *
 *   const newest = await readFirst(readProduct(id))
 *   await productApi.updateProduct(changes.mergeInto(newest, shown, edited))
 */
export class OwnChanges {
  private readonly sent = new Set<string>()

  /** `before` is the record that the user began with, `edited` what he made of it. */
  mergeInto<Fields extends object>(newest: Fields, before: object, edited: Fields): Fields {
    const old = new Map(Object.entries(before))
    const fields = Object.entries(edited)
    for (const [name, value] of fields) if (!isSame(value, old.get(name))) this.sent.add(name)
    return { ...newest, ...Object.fromEntries(fields.filter(([name]) => this.sent.has(name))) }
  }

  /** All is saved: what a colleague changes from now on is his. */
  forget(): void {
    this.sent.clear()
  }
}
