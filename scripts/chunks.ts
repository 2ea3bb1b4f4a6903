import { dirname, resolve } from 'node:path'
import type { Plugin, Rollup } from 'vite'

/** What this many pages import is loaded with the first of them. */
const manyPages = 8

interface Modules {
  app: string
  routes: string
  home: string
  /** What the route table loads with every page behind the sign-in. */
  besidePages: string[]
  signIn: string
  /** What has a host page of its own, and begins with the app's first file like all others. */
  bridge: string
}

/**
 * Few files for what is shared: a slow phone spends more time on each of many small ones than on their content.
 *
 * - `start`: what the app itself, all of its first pages, or the sign-in page and pages behind it import
 * - `guest`: what the sign-in page shares only with the pages beside it
 * - `common`: what many pages import, or home and one more
 *
 * All other code stays with the pages that need it.
 */
export function chunks(given: Modules): Plugin {
  let names: Map<string, string> | undefined
  const group = (name: string, priority: number) => ({
    debugName: name,
    priority,
    name: (module: string, graph: ModuleGraph) => {
      names ??= shareOut(graph, given)
      return names.get(module) === name ? name : null
    },
  })
  const groups = [group('start', 3), group('guest', 2), group('common', 1)]
  return {
    name: 'chunks',
    config: () => ({ build: { rolldownOptions: { output: { codeSplitting: { groups } } } } }),
  }
}

type ModuleGraph = Pick<Rollup.PluginContext, 'getModuleInfo'>

function shareOut(graph: ModuleGraph, given: Modules): Map<string, string> {
  const names = new Map<string, string>()
  const pages = (graph.getModuleInfo(resolve(given.routes))?.dynamicallyImportedIds ?? []).map((page) => ({
    page,
    modules: modulesOf(graph, page),
  }))

  const readers = new Map<string, number>()
  for (const { modules } of pages)
    for (const module of modules) readers.set(module, (readers.get(module) ?? 0) + 1)
  const home = modulesOf(graph, resolve(given.home))
  for (const [module, count] of readers)
    if (count >= (home.has(module) ? 2 : manyPages)) names.set(module, 'common')
  for (const beside of given.besidePages)
    for (const module of modulesOf(graph, resolve(beside))) names.set(module, 'common')

  const signIn = resolve(given.signIn)
  const isBesideSignIn = ({ page }: { page: string }) => dirname(page) === dirname(signIn)
  const modulesIn = (some: typeof pages) => new Set(some.flatMap(({ modules }) => [...modules]))
  const guests = modulesIn(pages.filter((one) => isBesideSignIn(one) && one.page !== signIn))
  const elsewhere = modulesIn(pages.filter((one) => !isBesideSignIn(one)))
  modulesOf(graph, resolve(given.bridge), elsewhere)
  for (const module of modulesOf(graph, signIn))
    if (elsewhere.has(module)) names.set(module, 'start')
    else if (guests.has(module)) names.set(module, 'guest')
  for (const module of modulesOf(graph, resolve(given.app))) names.set(module, 'start')
  return names
}

/** A module and all that it imports. */
function modulesOf(graph: ModuleGraph, module: string, found = new Set<string>()): Set<string> {
  if (found.has(module)) return found
  found.add(module)
  for (const imported of graph.getModuleInfo(module)?.importedIds ?? []) modulesOf(graph, imported, found)
  return found
}
