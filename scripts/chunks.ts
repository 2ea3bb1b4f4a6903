import { resolve } from 'node:path'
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
 * - `common`: what many pages import, or home and one more
 * - `start`: what the app itself imports, and what the sign-in page would need `common` for
 * - `guest`: what the sign-in page shares with few others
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
  const readers = new Map<string, number>()
  for (const page of graph.getModuleInfo(resolve(given.routes))?.dynamicallyImportedIds ?? [])
    for (const module of modulesOf(graph, page)) readers.set(module, (readers.get(module) ?? 0) + 1)
  const home = modulesOf(graph, resolve(given.home))
  for (const [module, count] of readers)
    if (count >= (home.has(module) ? 2 : manyPages)) names.set(module, 'common')
  for (const beside of given.besidePages)
    for (const module of modulesOf(graph, resolve(beside))) names.set(module, 'common')

  const bridge = modulesOf(graph, resolve(given.bridge))
  for (const module of modulesOf(graph, resolve(given.signIn)))
    if (names.has(module) || bridge.has(module)) names.set(module, 'start')
    else if (readers.get(module) !== 1) names.set(module, 'guest')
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
