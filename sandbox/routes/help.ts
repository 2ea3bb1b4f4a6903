import { contains } from '../paging.ts'
import { answered, type Call, refuse, type Route } from '../router.ts'
import { filled, matching, oneOf, text } from '../shapes.ts'
import { articlesIn, categoriesIn, type Language, pictures } from '../story/help.ts'

const language = oneOf('zh-CN', 'zh-TW', 'en')

const missing = (call: Call) => refuse(call, 404, ['文章不存在', '文章不存在', 'There is no such article.'])

function listArticles({ query }: Call) {
  const wanted = query.language as Language
  const found = articlesIn(wanted).filter(({ title, description, body }) =>
    contains(query.q, title, description, body),
  )
  return {
    categories: categoriesIn(wanted),
    // Like the real server, add the line that contains the search word. Some HTML tags remain in this line.
    articles: found.map(({ body, ...article }) => ({ ...article, ...excerptOf(body, query.q) })),
  }
}

function excerptOf(body: string, words = '') {
  const line = words && body.split(/\n|<\/li>/).find((one) => contains(words, one))
  return line ? { excerpt: line.replace(/<\/?(?:strong|a)\b[^>]*>/g, '') } : {}
}

function showArticle(call: Call, id = '') {
  const article = articlesIn(call.query.language as Language).find((one) => one.id === id)
  if (!article) throw missing(call)
  const { title, description, body } = article
  return { publication: { articleId: id, title, description, body } }
}

export function sendPicture(call: Call) {
  const picture = pictures[call.query.id ?? '']
  if (!picture) throw missing(call)
  call.response.writeHead(200, { 'content-type': 'image/svg+xml' }).end(picture)
  return answered
}

const assetId = matching(/^[\da-f-]{36}$/)

/** Anybody with a link can read the articles under `help-share`: these routes need no session. */
export const helpRoutes: readonly Route[] = [
  { method: 'GET', path: '/api/help/catalog', query: { language, q: text }, answer: listArticles },
  {
    method: 'GET',
    path: '/api/help/article',
    query: { language, id: filled },
    answer: (call) => showArticle(call, call.query.id),
  },
  { method: 'GET', path: '/api/help/asset', query: { id: assetId }, answer: sendPicture },
  {
    method: 'GET',
    path: '/api/help-share/catalog',
    anyone: true,
    query: { language, q: text },
    answer: listArticles,
  },
  {
    method: 'GET',
    path: '/api/help-share/article',
    anyone: true,
    query: { language, article: filled },
    answer: (call) => showArticle(call, call.query.article),
  },
  {
    method: 'GET',
    path: '/api/help-share/asset',
    anyone: true,
    query: { id: assetId, article: filled },
    answer: sendPicture,
  },
]
