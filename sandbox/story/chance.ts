/** Numbers from 0 to 1 that look random and are the same every time. */
export function seededRandom(seed: number): () => number {
  let state = seed
  return () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
}

/**
 * Random numbers that are always the same for the same seed, so that the sample data stays the same after a restart.
 */
export class Chance {
  private readonly random: () => number

  constructor(seed: number) {
    this.random = seededRandom(seed)
  }

  /** From 0 to 1. */
  next = (): number => this.random()
  /** Whether something with this probability happens. */
  is = (probability: number): boolean => this.random() < probability
  whole = (from: number, to: number): number => from + Math.floor(this.random() * (to - from + 1))
  pick = <T>(list: readonly T[]): T => list[Math.floor(this.random() * list.length)] as T
}
