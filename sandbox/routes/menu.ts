import type { Route } from '../router.ts'

export const menuRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: '/api/menu/getMenu',
    answer: ({ account: { permissionMode, menuKeys, dataScope } }) => ({
      permissionMode,
      menuKeys,
      dataScope,
    }),
  },
]
