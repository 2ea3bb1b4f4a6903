import type { Route } from '../router.ts'
import { assistantRoutes } from './assistant.ts'
import { authRoutes } from './auth.ts'
import { captchaRoutes } from './captcha.ts'
import { codeRoutes } from './codes.ts'
import { fileRoutes } from './files.ts'
import { menuRoutes } from './menu.ts'

export const routes: readonly Route[] = [
  ...assistantRoutes,
  ...authRoutes,
  ...captchaRoutes,
  ...codeRoutes,
  ...fileRoutes,
  ...menuRoutes,
]
