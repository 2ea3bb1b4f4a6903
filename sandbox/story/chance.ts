import { seededRandom } from '../data/statistics/model.ts'

/** Draws that come out the same every time: the story is drawn when it is looked at, not kept. */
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
