import { type Component, defineAsyncComponent } from 'vue'

const found = import.meta.glob<Component>('../assistant/PlatformAssistant.vue', { import: 'default' })
const [load] = Object.values(found)

/** The assistant's launcher. It comes after the page, which can be used without it. */
export const PlatformAssistant = load && defineAsyncComponent(load)
