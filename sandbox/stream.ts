import type { ServerResponse } from 'node:http'

/** Writes server-sent events as a real proxy delivers them: in chunks that can end inside an event or a character. */
export class EventStream {
  private open = true

  constructor(private readonly response: ServerResponse) {
    response.writeHead(200, {
      'content-type': 'text/event-stream; charset=utf-8',
      'cache-control': 'no-store',
    })
    response.on('close', () => (this.open = false))
  }

  /** False after the connection was closed. */
  get isOpen(): boolean {
    return this.open
  }

  send(event: string, data: unknown, id = ''): void {
    const lines = [id && `id: ${id}`, `event: ${event}`, `data: ${JSON.stringify(data)}`]
    this.write(`${lines.filter(Boolean).join('\n')}\n\n`)
  }

  write(text: string): void {
    if (!this.open) return
    const bytes = Buffer.from(text)
    const middle = Math.floor(bytes.length / 2)
    this.response.write(bytes.subarray(0, middle))
    this.response.write(bytes.subarray(middle))
  }

  end(): void {
    if (this.open) this.response.end()
  }

  /** Breaks the connection off before the end. */
  break(): void {
    this.response.destroy()
  }
}

export const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/** Sends a text as a language model does: in pieces that can end inside a word, with pauses of different lengths. */
export async function sayInPieces(
  stream: EventStream,
  words: string,
  say: (piece: string) => void,
  pieces = [3, 9, 1, 22, 6, 14, 2, 31],
  pauses = [60, 20, 90, 0, 40],
): Promise<void> {
  for (let at = 0, step = 0; at < words.length && stream.isOpen; step++) {
    const size = pieces[step % pieces.length]!
    say(words.slice(at, at + size))
    at += size
    await wait(pauses[step % pauses.length]!)
  }
}
