import { type Call, inLanguage } from './router.ts'
import type { Agent } from './story/agents.ts'
import { createKnowledge, findPassage } from './story/knowledge.ts'

/**
 * Finds an answer in the documents that the bot may read. If there is none, the bot says that a colleague will reply.
 */
export function findAnswer(
  { world, locale }: Pick<Call, 'world' | 'locale'>,
  { name, config = {} }: Agent,
  question: string,
): string {
  const { kb_selection_mode: scope, knowledge_bases: chosen } = config
  const documents = world
    .data(createKnowledge)
    .documents.filter(
      ({ baseId }) =>
        scope === 'all' || (scope === 'selected' && (chosen as string[] | null)?.includes(baseId)),
    )
  return (
    findPassage(documents, question) ??
    inLanguage({ locale }, [
      `您好，我是${name}。关于“${question}”，我请同事来回复您。`,
      `您好，我是${name}。關於「${question}」，我請同事來回覆您。`,
      `Hello, I am ${name}. A colleague will answer you on “${question}”.`,
    ])
  )
}
