import type { Component } from 'vue'
import { loadIcons } from '@/components/icons/iconSet'
import type { PageOptions, PageRoute } from '@/platform/pages'

type PageModule = (options: PageOptions) => Promise<{ default: Component }>

/** A page that may be open without a session: it finds all its texts and icons in what the app starts with. */
const firstPage = (path: string, load: PageModule): PageRoute => ({
  path,
  load: async (options) => (await load(options)).default,
})

const page = (path: string, load: PageModule): PageRoute => ({
  path,
  load: async (options) => {
    const [{ default: component }] = await Promise.all([
      load(options),
      import('@/i18n/sharedTexts'),
      loadIcons(),
    ])
    return component
  },
})

/**
 * One address for the records of many kinds. A kind whose page stands in a folder with its name ("resource/tags") loads
 * that page alone, the others share the page beside those folders.
 */
const pageOfKind = (path: string, kinds: Record<string, PageModule>, shared: PageModule): PageRoute =>
  page(path, (options) => {
    const own = Object.entries(kinds).find(([file]) => file.endsWith(`/${options.resource}/index.vue`))
    return (own?.[1] ?? shared)(options)
  })

export const loginPage = firstPage('pages/login/index', () => import('@/pages/login/index.vue'))

/** Every address of the app. */
export const routes: readonly PageRoute[] = [
  page('pages/home/index', () => import('@/pages/home/index.vue')),
  page('pages/inbox/index', () => import('@/pages/inbox/index.vue')),
  page('pages/customers/index', () => import('@/pages/customers/index.vue')),
  page('pages/marketing/index', () => import('@/pages/marketing/index.vue')),
  page('pages/more/index', () => import('@/pages/more/index.vue')),
  page('pages/web/index', () => import('@/pages/web/index.vue')),
  page('pages/captcha/index', () => import('@/pages/captcha/index.vue')),
  page('pages/settings/index', () => import('@/pages/settings/index.vue')),
  loginPage,
  firstPage('pages/login/register', () => import('@/pages/login/register.vue')),
  pageOfKind(
    'pages/resource/index',
    import.meta.glob<{ default: Component }>('@/pages/resource/*/index.vue'),
    () => import('@/pages/resource/index.vue'),
  ),
  page('pages/chat/index', () => import('@/pages/chat/index.vue')),
  page('pages/customer/index', () => import('@/pages/customer/index.vue')),
  page('pages/campaign/index', () => import('@/pages/campaign/index.vue')),
  pageOfKind(
    'pages/resource-detail/index',
    import.meta.glob<{ default: Component }>('@/pages/resource-detail/*/index.vue'),
    () => import('@/pages/resource-detail/index.vue'),
  ),
  page('pages/experts/index', () => import('@/pages/experts/index.vue')),
  page('pages/support/index', () => import('@/pages/support/index.vue')),
  page('pages/account/index', () => import('@/pages/account/index.vue')),
  page('pages/resource-purchase/index', () => import('@/pages/resource-purchase/index.vue')),
  page('pages/skills/index', () => import('@/pages/skills/index.vue')),
  page('pages/industry-knowledge/index', () => import('@/pages/industry-knowledge/index.vue')),
  page('pages/whatsapp-templates/index', () => import('@/pages/whatsapp-templates/index.vue')),
  // Every widget in every state, while developing.
  ...(import.meta.env.MODE === 'sandbox' ? [page('gallery', () => import('@/pages/gallery/index.vue'))] : []),
]
