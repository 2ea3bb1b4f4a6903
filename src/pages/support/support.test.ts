import { expect, test } from 'vitest'
import { findAssets, showAssets } from './assets'
import { articlesOf, findArticles, firstArticleOf, pageWithin, readCatalogue } from './catalogue'
import { readReleases, releaseDate } from './releases'

const one = '3c1f7a90-5b2e-4d86-8f47-6e0a91d2c7b4'
const two = '0B9F3C52-7D1E-4A60-9C35-2F6F8F1D7A10'

test('pictures of the store show the files that were fetched for them', () => {
  const html =
    `<p>data-asset-id</p><IMG alt="src='x'" data-asset-id='${one}' data-src="lazy" src = "/old.png">` +
    `<img src="/api/help/asset?id=${two}"><img src="https://a.example/b.png"><img data-asset-id="${one}"/>`
  expect(findAssets(html)).toEqual([one, two])
  expect(showAssets(html, new Map([[one, 'blob:1"']]))).toBe(
    `<p>data-asset-id</p><img src="blob:1&quot;" alt="src='x'" data-asset-id='${one}' data-src="lazy" >` +
      `<img src="/api/help/asset?id=${two}"><img src="https://a.example/b.png"><img src="blob:1&quot;" data-asset-id="${one}"/>`,
  )
})

const catalogue = readCatalogue({
  categories: [{ id: 'home', name: 'Home' }, null],
  articles: [
    { id: 'b', categoryId: 'home', parentId: 'a', order: 1, title: 'Deeper', description: 'Into it' },
    { id: 'c', categoryId: 'home', order: 3, title: 'Last', excerpt: '<b>Charts</b> &amp; more' },
    { id: 'a', categoryId: 'home', order: 2, title: 'First' },
  ],
})

test('a category is entered by its first article that stands for itself', () => {
  expect(articlesOf(catalogue, 'home').map(({ id }) => id)).toEqual(['b', 'a', 'c'])
  expect(firstArticleOf(catalogue, 'home')?.id).toBe('a')
  expect(firstArticleOf(catalogue, 'apps')).toBeUndefined()
  expect(readCatalogue({ articles: 'none' })).toEqual({ categories: [], articles: [] })
})

test('articles are found by title, description and excerpt, whose marks are not shown', () => {
  expect(findArticles(catalogue, ' INTO ').map(({ id }) => id)).toEqual(['b'])
  expect(findArticles(catalogue, 'charts & more').map(({ hint }) => hint)).toEqual(['Charts & more'])
  expect(findArticles(catalogue, '')).toHaveLength(3)
})

test('a page that has gone with its rows gives way to the last one', () => {
  expect([pageWithin(2, 11, 10), pageWithin(2, 10, 10), pageWithin(1, 0, 10)]).toEqual([2, 1, 1])
})

test('releases are read from whatever comes', () => {
  expect(readReleases({ items: {}, total: 'many' })).toEqual({ rows: [], total: 0 })
  expect(releaseDate(new Date(2026, 11, 2).toISOString())).toBe('2026-12-02')
  expect(releaseDate(null)).toBe('—')
})
