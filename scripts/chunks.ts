import { resolve } from 'node:path'
import type { Plugin, Rollup } from 'vite'

/** If at least this many pages import a module, the module goes into the file `common`. */
const manyPages = 8

interface Modules {
  app: string
  routes: string
  home: string
  /** Modules that the route table loads together with each page for signed-in users. */
  besidePages: string[]
  signIn: string
  /** The script of captcha-bridge.html. The modules that it shares with the sign-in page go into the file `start`. */
  bridge: string
}

/**
 * Puts shared modules into few files, because a slow phone needs longer for many small files than for a few large ones.
 *
 * - `common`: modules that many pages import, modules that the home page shares with another page, and `besidePages`
 * - `start`: modules that `app` imports, and those that the sign-in page shares with `common` or `bridge`
 * - `guest`: modules that the sign-in page shares with a few other pages
 *
 * All other modules stay with the pages that import them.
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

/** The module with everything that it imports, except dynamic imports. */
function modulesOf(graph: ModuleGraph, module: string, found = new Set<string>()): Set<string> {
  if (found.has(module)) return found
  found.add(module)
  for (const imported of graph.getModuleInfo(module)?.importedIds ?? []) modulesOf(graph, imported, found)
  return found
}
