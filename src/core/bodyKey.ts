import { randomUuid } from '@/platform/randomUuid'

/**
 * The key by which a server recognises a repeated request: the same for the same body, until the outcome is certain.
 * Another body under a known key would be refused, or answered with the old result.
 */
export class BodyKey {
  private body = ''
  private key = ''

  for(body: unknown): string {
    const text = JSON.stringify(body) ?? ''
    if (!this.key || text !== this.body) {
      this.body = text
      this.key = randomUuid()
    }
    return this.key
  }

  /** The server answered plainly: the next request is a new one. */
  settle(): void {
    this.key = ''
  }
}
