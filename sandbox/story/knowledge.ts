import { Chance } from './chance.ts'

export interface KnowledgeBase {
  id: string
  name: string
  description: string
  type: 'document' | 'faq'
  updated_at: string
}

interface KnowledgeTag {
  id: string
  baseId: string
  name: string
}

export interface KnowledgeDocument {
  id: string
  baseId: string
  title: string
  source: 'manual' | 'url' | 'file'
  file_type: string
  file_size: number
  tagId: string
  /** The state as long as `startedAt` is 0. If it isn't, `stateOf` returns the state, which changes with the time. */
  outcome: 'completed' | 'failed' | 'cancelled' | 'pending' | 'processing' | 'draft'
  /** When the latest processing began, in milliseconds. 0 if there was none since the sandbox started. */
  startedAt: number
  summary: string
  /** The text that was read from the file or web page, or that the user typed. */
  text: string
  /** The uploaded file itself. */
  bytes?: Buffer
  created_at: string
  updated_at: string
}

const day = 86_400_000
const daysAgo = (days: number) => new Date(Date.now() - days * day).toISOString()

const bases: readonly (readonly [id: string, name: string, description: string, type?: 'faq'])[] = [
  ['kb-products', 'Fabrics and prices', 'What we sell, what it costs, and how long it takes'],
  ['kb-care', 'Care and washing', 'How each fabric stays beautiful'],
  ['kb-fitting', '测量与安装', '上门测量、轨道安装和常见问题'],
  ['kb-faq', 'Questions from customers', 'Answers that the staff gave again and again', 'faq'],
  ['kb-new', 'Showroom', ''],
]

const careText = `# Washing linen

Wash linen curtains at 30 °C with a mild detergent, and hang them up **while they are damp**: their weight smooths out the creases.

- Take off hooks and weights first
- No bleach, no tumble dryer
- Iron on the reverse side, while damp

Linen may shrink by up to 3 %. We allow for that when we cut.`

const pageText = `<h2>Delivery</h2><p>We deliver in <b>Singapore</b> within two working days.</p>
<table><tr><th>Region</th><th>Days</th><th>Price</th></tr><tr><td>Singapore</td><td>2</td><td>free</td></tr><tr><td>Johor</td><td>3</td><td>S$ 25</td></tr></table>
<p onclick="alert(1)">Fitting takes about an hour a window.</p><script>alert(1)</script>`

const materials =
  'Linen,Velvet,Cotton,Sheer,Blackout,Wool blend,Jacquard,Bamboo,亚麻,天鹅绒,雪尼尔,遮光布'.split(',')
const kinds = 'Price list,Colour card,Test report,Care sheet,供货周期'.split(',')
const formats = ['pdf', 'xlsx', 'docx', 'pptx', 'csv', 'md', 'html', 'txt']
const outcomes = [
  'completed',
  'completed',
  'completed',
  'processing',
  'completed',
  'failed',
  'pending',
  'cancelled',
] as const

/** Creates a long text from random sentences. */
function longText(title: string, sentences: number): string {
  const chance = new Chance(title.length * 31 + sentences)
  const subjects = ['The fabric', 'Each length', 'The lining', 'Every colour', 'A sample', 'The heading']
  const facts = [
    'was tested for light',
    'keeps its shape',
    'is cut by hand',
    'comes from the same mill',
    'can be ordered again',
  ]
  return Array.from(
    { length: sentences },
    (_, index) =>
      `${chance.pick(subjects)} ${chance.pick(facts)} after ${chance.whole(2, 90)} days (note ${index + 1}).`,
  ).join(' ')
}

type Row = Partial<KnowledgeDocument> & Pick<KnowledgeDocument, 'id' | 'baseId' | 'title'>

const written: readonly Row[] = [
  { id: 'doc-linen', baseId: 'kb-care', title: 'Washing linen', source: 'manual', text: careText },
  {
    id: 'doc-velvet',
    baseId: 'kb-care',
    title: 'Brushing velvet',
    source: 'manual',
    text: 'Brush velvet in one direction, from top to bottom.',
    outcome: 'draft',
  },
  {
    id: 'doc-page',
    baseId: 'kb-care',
    title: 'kestwyn.example/delivery',
    source: 'url',
    file_type: 'url',
    text: pageText,
  },
  {
    id: 'doc-handbook',
    baseId: 'kb-care',
    title: 'Fabric handbook',
    file_type: 'pdf',
    file_size: 18_400_000,
    text: longText('Fabric handbook', 1250),
    summary:
      'Everything that our mills and our laboratory know about the fabrics of the house: where they come from, how they are woven, how they behave in the sun and in the wash, and which lining goes with which weight. The handbook is updated twice a year.',
  },
  {
    id: 'doc-measure',
    baseId: 'kb-fitting',
    title: '如何测量窗户',
    source: 'manual',
    text: '先量轨道长度，再量从轨道到地面的高度。每个尺寸量三次，取最小值。',
  },
  {
    id: 'doc-tracks',
    baseId: 'kb-fitting',
    title: '电动轨道安装手册.docx',
    file_type: 'docx',
    text: longText('电动轨道', 30),
  },
  {
    id: 'doc-faq',
    baseId: 'kb-faq',
    title: 'Returns',
    source: 'manual',
    text: 'Uncut fabric can be returned within 30 days.',
  },
]

const products = Array.from({ length: 45 }, (_, index): Row => {
  const file_type = formats[index % formats.length]!
  const title = `${materials[index % materials.length]} · ${kinds[index % kinds.length]} ${2027 - (index % 3)}`
  return {
    id: `doc-product-${index + 1}`,
    baseId: 'kb-products',
    title: `${title}.${file_type}`,
    file_type,
    file_size: 900 + index * index * 4096,
    tagId: index % 4 ? `tag-${index % 7}` : '',
    outcome: outcomes[index % outcomes.length]!,
    text: longText(title, 20),
  }
})

export const createKnowledge = () => ({
  bases: bases.map(([id, name, description, type], index): KnowledgeBase => ({
    id,
    name,
    description,
    type: type ?? 'document',
    updated_at: daysAgo(index * 3),
  })),
  tags: Array.from({ length: 130 }, (_, index): KnowledgeTag => ({
    id: `tag-${index}`,
    baseId: 'kb-products',
    name: index < materials.length ? materials[index]! : `Collection ${String(index).padStart(3, '0')}`,
  })).concat([
    { id: 'tag-wash', baseId: 'kb-care', name: 'Washing' },
    { id: 'tag-shipping', baseId: 'kb-care', name: 'Shipping' },
  ]),
  documents: [...written, ...products].map((row, index): KnowledgeDocument => ({
    source: 'file',
    file_type: row.source === 'manual' ? 'manual' : 'txt',
    file_size: row.source && row.source !== 'file' ? 0 : 48_200,
    tagId: '',
    outcome: 'completed',
    startedAt: 0,
    summary: '',
    text: '',
    created_at: daysAgo(90 - index),
    updated_at: daysAgo(index),
    ...row,
  })),
})

/** How long a document is "pending" after `startedAt`, in milliseconds. */
const waiting = 2500
/** When the processing ends, in milliseconds after `startedAt`. */
const reading = 8000

/** The current state of a document. */
export function stateOf({ outcome, startedAt, title }: KnowledgeDocument): KnowledgeDocument['outcome'] {
  const age = Date.now() - startedAt
  if (!startedAt || outcome === 'draft') return outcome
  if (age < waiting) return 'pending'
  if (age < reading) return 'processing'
  return /broken/i.test(title) ? 'failed' : 'completed'
}

/** Splits a document into the pieces in which bots search. Each piece begins with the end of the previous piece. */
export function chunksOf(document: KnowledgeDocument) {
  if (stateOf(document) !== 'completed') return []
  const [size, overlap] = [420, 80]
  const { id, text } = document
  const count = Math.max(1, Math.ceil((text.length - overlap) / (size - overlap)))
  return Array.from({ length: count }, (_, index) => {
    const from = index * (size - overlap)
    return { id: `${id}-${index + 1}`, content: text.slice(from, from + size) }
  })
}

/**
 * The words of a text that count when a question is compared with a paragraph: English words with at least 4 letters,
 * and pairs of Chinese characters.
 */
const wordsOf = (text: string) =>
  new Set(
    [...text.toLowerCase().matchAll(/[a-z]{4,}|(?=(\p{Script=Han}{2}))/gu)].map(
      ([word, pair]) => pair ?? word,
    ),
  )

/** The paragraph that answers a question best; undefined if none does. */
export function findPassage(documents: readonly KnowledgeDocument[], question: string): string | undefined {
  const asked = wordsOf(question)
  const [best] = documents
    .filter((document) => stateOf(document) === 'completed')
    .flatMap(({ text }) => text.split(/\n{2,}/))
    // Leave out web pages, as their text contains HTML.
    .filter((passage) => passage.length < 400 && !passage.startsWith('<'))
    .map((passage) => ({ passage, score: [...wordsOf(passage)].filter((word) => asked.has(word)).length }))
    .sort((one, other) => other.score - one.score)
  return best && best.score > 1 ? best.passage : undefined
}
