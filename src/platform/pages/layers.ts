import type { PageInstance } from './instance'
import { currentEntry, pushEntry, travelTo } from './history'
import { navigate } from './queue'
import { currentPage, pageStack } from './stack'

interface Layer {
  page: PageInstance | undefined
  close: () => void
}

const layers: Layer[] = []

/** What is open over the current page. */
export const openLayers = () => layers.filter((layer) => layer.page === currentPage())

/**
 * Tells that something opened over the page which Back should close first. `close` may refuse by leaving it open.
 * Returns the function to call once it is closed, whoever closed it.
 */
export function openLayer(close: () => void): () => void {
  const layer = { page: currentPage(), close }
  layers.push(layer)
  void navigate(syncLayers)
  return () => {
    const at = layers.indexOf(layer)
    if (at < 0) return
    layers.splice(at, 1)
    void navigate(syncLayers)
  }
}

/** Gives each open layer a history entry. One that makes way for another within a moment leaves the history alone. */
export async function syncLayers(): Promise<void> {
  const entry = currentEntry()
  if (!entry) return
  const wanted = openLayers().length
  for (let open = entry.layers; open < wanted; open++) pushEntry(pageStack(), open + 1)
  if (wanted < entry.layers) await travelTo(entry.depth - (entry.layers - wanted))
}

/** Asks the layers above the allowed number to close, the last one first. */
export function closeLayers(allowed: number): void {
  for (const layer of openLayers().slice(allowed).reverse()) layer.close()
  // Whichever stayed open gets its history entry back.
  setTimeout(() => void navigate(syncLayers))
}
