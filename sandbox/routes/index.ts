import type { Route } from '../router.ts'
import { authRoutes } from './auth.ts'
import { menuRoutes } from './menu.ts'

export const routes: readonly Route[] = [...authRoutes, ...menuRoutes]
