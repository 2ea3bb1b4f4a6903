import { goHttp } from '@/core/request'

interface TagPageQuery {
  page: number
  pageSize: number
  keyword?: string
}

export interface TagTexts {
  tagName: string
  alias: string
  description: string
}

export interface TagCorrection {
  operation: 'add' | 'remove' | 'replace'
  groupCode: string
  tagCode: string
}

interface TagCorrections {
  customerId: number
  expectedTagVersion: number
  corrections: readonly TagCorrection[]
}

const root = '/api/label'
const manage = `${root}/manage`
const withToast = { showMsg: true }
const group = (code: string) => `groups/${encodeURIComponent(code)}`

/** The tags for pickers. These requests also work for users who aren't allowed to edit tags. */
export const tagOptions = {
  getManagedTagGroups: (query: TagPageQuery) => goHttp.get(`${root}/options/groups`, query),
  getManagedTags: (groupCode: string, query: TagPageQuery & { status?: number }) =>
    goHttp.get(`${root}/options/${group(groupCode)}/tags`, query),
}

/** For editing the tags and their groups, and for the tags of single customers. */
export const tagApi = {
  getManagedTagGroups: (query: TagPageQuery) => goHttp.get(`${manage}/groups`, query),
  getManagedTags: (groupCode: string, query: TagPageQuery & { status?: number }) =>
    goHttp.get(`${manage}/${group(groupCode)}/tags`, query),
  createManagedTagGroup: (body: {
    groupName: string
    description: string
    selectionMode: 'SINGLE' | 'MULTIPLE'
  }) => goHttp.post(`${manage}/groups`, body, withToast),
  updateManagedTagGroup: (groupCode: string, body: { groupName: string }) =>
    goHttp.put(`${manage}/${group(groupCode)}`, body, withToast),
  /** The body must contain all custom groups, in the new order. */
  reorderManagedTagGroups: (body: { groupCodes: readonly string[] }) =>
    goHttp.put(`${manage}/group-order`, body, withToast),
  deleteManagedTagGroup: (groupCode: string) => goHttp.delete(`${manage}/${group(groupCode)}`, {}, withToast),

  createManagedTag: (body: TagTexts & { groupCode: string }) =>
    goHttp.post(`${manage}/tags`, body, withToast),
  updateManagedTag: (id: number, body: TagTexts) => goHttp.put(`${manage}/tags/${id}`, body, withToast),
  moveManagedTag: (id: number, body: { targetGroupCode: string }) =>
    goHttp.put(`${manage}/tags/${id}/group`, body, withToast),
  updateManagedTagStatus: (id: number, body: { status: 1 | 2 }) =>
    goHttp.put(`${manage}/tags/${id}/status`, body, withToast),
  deleteLabel: (body: { id: number }) => goHttp.delete(`${root}/label`, body, withToast),

  /** The custom groups with their tags, as a tree. */
  getLabelList: (status?: number) => goHttp.get(`${root}/labelList`, status === undefined ? {} : { status }),

  getCustomerTagging: (customerId: number) => goHttp.get(`${root}/customer/tagging`, { ID: customerId }),
  getCustomerTagEditContext: (customerId: number) =>
    goHttp.get(`${root}/customer/tagging/edit-context`, { ID: customerId }),
  correctCustomerTags: (body: TagCorrections) =>
    goHttp.put(`${root}/customer/tagging/corrections`, body, withToast),

  getTenantTaggingConfig: () => goHttp.get(`${root}/tagging/config`),
  updateTenantTaggingConfig: (body: { enabled: boolean; expectedVersion: number }) =>
    goHttp.put(`${root}/tagging/config`, body),
}
