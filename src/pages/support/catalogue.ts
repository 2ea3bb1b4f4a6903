import { firstText, recordOf, recordsOf } from '@/core/records'
import { htmlToPlainText } from '@/domain/richText/htmlSyntax'

interface HelpCategory {
  id: string
  name: string
  icon: string
}

interface HelpArticle {
  id: string
  categoryId: string
  /** The id of the article to which this one adds details; empty for most. */
  parentId: string
  /** The article's position in its category. */
  order: number
  title: string
  /** A short description in plain text. */
  hint: string
  /** The text that the search looks through, in lower case. */
  words: string
}

export interface HelpCatalogue {
  categories: readonly HelpCategory[]
  articles: readonly HelpArticle[]
}

export const emptyCatalogue: HelpCatalogue = { categories: [], articles: [] }

export function readCatalogue(answer: unknown): HelpCatalogue {
  const { categories, articles } = recordOf(answer)
  return {
    categories: recordsOf(categories).map(({ id, name, icon }) => ({
      id: firstText(id),
      name: firstText(name),
      icon: firstText(icon, id),
    })),
    articles: recordsOf(articles).map((article) => {
      const title = firstText(article.title)
      const description = firstText(article.description)
      const excerpt = htmlToPlainText(firstText(article.excerpt))
      return {
        id: firstText(article.id),
        categoryId: firstText(article.categoryId),
        parentId: firstText(article.parentId),
        order: Number(article.order) || 0,
        title,
        hint: excerpt || description,
        words: `${title} ${description} ${excerpt}`.toLowerCase(),
      }
    }),
  }
}

export function findArticles({ articles }: HelpCatalogue, query: string): readonly HelpArticle[] {
  const wanted = query.trim().toLowerCase()
  return articles.filter(({ words }) => words.includes(wanted))
}

export const articlesOf = ({ articles }: HelpCatalogue, categoryId: string): readonly HelpArticle[] =>
  articles
    .filter((article) => article.categoryId === categoryId)
    .sort((one, other) => one.order - other.order)

/** The article that opens when the user chooses a category. */
export function firstArticleOf(catalogue: HelpCatalogue, categoryId: string): HelpArticle | undefined {
  const articles = articlesOf(catalogue, categoryId)
  return articles.find(({ parentId }) => !parentId) ?? articles[0]
}

export function categoryOf({ categories, articles }: HelpCatalogue, articleId: string): string {
  const article = articles.find(({ id }) => id === articleId)
  return categories.find(({ id }) => id === article?.categoryId)?.name ?? ''
}

const icons: Readonly<Record<string, string>> = {
  login: 'logout',
  quickstart: 'send',
  channels: 'globe',
  agent: 'bot',
  conversation: 'chat',
  customers: 'users',
  marketing: 'megaphone',
  billing: 'wallet',
  faq: 'help',
}
export const categoryIcon = ({ icon }: HelpCategory): string => icons[icon] ?? icon

/** The chosen page, or the final page if the list has become shorter. */
export const pageWithin = (page: number, rows: number, size: number): number =>
  Math.max(1, Math.min(page, Math.ceil(rows / size)))
