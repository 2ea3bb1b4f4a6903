import { goHttp } from '@/core/request'

export const menuApi = {
  getMenuList: () => goHttp.get('/api/menu/getMenu'),
}
