import { currentEntry, pushEntry, travelTo } from './history'
import type { PageInstance } from './instance'
import { navigate } from './queue'
import { currentPage, pageStack } from './stack'

interface Layer {
  page: PageInstance | undefined
  close: () => void
}

const layers: Layer[] = []

/** The sheets, dialogs and panels that are open over the current page. */
export const openLayers = () => layers.filter((layer) => layer.page === currentPage())

/**
 * Registers a sheet, dialog or panel (a layer) that has opened over `page`. Back then calls `close` instead of closing
 * the page. `close` is allowed to leave the layer open, for example to ask about typed text. Returns a function that the
 * caller must call when the layer has closed.
 */
export function openLayer(close: () => void, page = currentPage()): () => void {
  const layer = { page, close }
  layers.push(layer)
  void navigate(syncLayers)
  return () => {
    const at = layers.indexOf(layer)
    if (at < 0) return
    layers.splice(at, 1)
    void navigate(syncLayers)
  }
}

/** Adds or removes history entries until there is one for each open layer. */
export async function syncLayers(): Promise<void> {
  const entry = currentEntry()
  if (!entry) return
  const wanted = openLayers().length
  for (let open = entry.layers; open < wanted; open++) pushEntry(pageStack(), open + 1)
  if (wanted < entry.layers) await travelTo(entry.depth - (entry.layers - wanted))
}

/** Asks layers to close, the topmost first, so that only the allowed number stays open. */
export function closeLayers(allowed: number): void {
  for (const layer of openLayers().slice(allowed).reverse()) layer.close()
  // Restore the history entry of a layer that refused to close.
  setTimeout(() => void navigate(syncLayers))
}
