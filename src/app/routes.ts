import { defineComponent, h, type Component } from 'vue'
import type { PageRoute } from '@/platform/pages'

type PageModule = () => Promise<{ default: Component }>

const page = (path: string, load: PageModule): PageRoute => ({
  path,
  load: async () => (await load()).default,
})

/** A page that has no code of its own yet stands in the frame with its title, so that every address opens. */
const plain = (path: string, title: string, tab = ''): PageRoute => ({
  path,
  load: async () => {
    const { default: PlainPage } = await import('./PlainPage.vue')
    return defineComponent(() => () => h(PlainPage, { title, tab }))
  },
})

/** Every address of the app. The first one is the start page. */
export const routes: readonly PageRoute[] = [
  plain('pages/home/index', 'mobile.home', 'home'),
  plain('pages/inbox/index', 'mobile.inbox', 'inbox'),
  plain('pages/customers/index', 'mobile.customers', 'customers'),
  plain('pages/marketing/index', 'mobile.marketing', 'marketing'),
  plain('pages/more/index', 'mobile.more', 'more'),
  plain('pages/web/index', 'mobile.openWebsite'),
  plain('pages/captcha/index', 'mobile.captchaInstruction'),
  plain('pages/settings/index', 'mobile.settings'),
  plain('pages/login/index', 'mobile.login'),
  plain('pages/login/register', 'mobile.accessRegister'),
  plain('pages/resource/index', 'mobile.resources'),
  plain('pages/chat/index', 'mobile.message'),
  plain('pages/customer/index', 'mobile.cvCustomerDetails'),
  plain('pages/campaign/index', 'mobile.campaigns'),
  plain('pages/resource-detail/index', 'mobile.details'),
  plain('pages/experts/index', 'mobile.experts'),
  plain('pages/support/index', 'mobile.help'),
  plain('pages/account/index', 'mobile.accountProfile'),
  plain('pages/resource-purchase/index', 'mobile.accountResourceBuy'),
  plain('pages/skills/index', 'mobile.skills'),
  plain('pages/industry-knowledge/index', 'mobile.knowledge'),
  plain('pages/whatsapp-templates/index', 'mobile.accountWhatsappTemplates'),
  // Every widget in every state, while developing.
  ...(import.meta.env.MODE === 'sandbox' ? [page('gallery', () => import('@/pages/gallery/index.vue'))] : []),
]
