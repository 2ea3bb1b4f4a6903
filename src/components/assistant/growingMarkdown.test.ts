import { expect, test } from 'vitest'
import { parseMarkdownBlocks } from '@/domain/richText/markdown'
import { completeMarkdown } from './growingMarkdown'

const reply = `## Service this week

The **AI** answered 78% of all chats, see \`reports\`. That is 3 * 4 more.

| Day | **Chats** | By staff |
|:---|---:|---|
| Mon | 170 | \`33\` |
| Tue | **183** | 41 |

1. **Hana Sato** asked for two panels
2. Priya Nair sent a picture
   - the \`blue\` one

\`\`\`
a | **b
\`\`\`
All **done**.`

test('every beginning of a reply reads like a part of the whole', () => {
  const whole = parseMarkdownBlocks(reply).map(({ kind }) => kind)
  for (let length = 1; length <= reply.length; length++) {
    const shown = completeMarkdown(reply.slice(0, length))
    const blocks = parseMarkdownBlocks(shown)
    // While the reply grows, a block must never turn into another kind.
    expect(
      blocks.map(({ kind }) => kind),
      shown,
    ).toEqual(whole.slice(0, blocks.length))

    const texts = blocks.flatMap((block) =>
      block.kind === 'table' ? block.rows.flat() : block.kind === 'code' ? [] : [block.text],
    )
    const marks = texts.join('\n').replace(/`[^`]+`|\*\*[^*]+\*\*|3 \* /g, '')
    expect(marks, shown).not.toMatch(/[*`|#]/)
  }
  expect(completeMarkdown(reply)).toBe(reply)
})
