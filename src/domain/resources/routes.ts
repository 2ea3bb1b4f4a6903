const query = (resource: string, names: Readonly<Record<string, string | number>>): string =>
  Object.entries(names).reduce(
    (address, [name, value]) => (value ? `${address}&${name}=${encodeURIComponent(value)}` : address),
    `resource=${resource}`,
  )

export const resourceListUrl = (resource: string, groupCode: string | number = ''): string =>
  `/pages/resource/index?${query(resource, { groupCode })}`

export const resourceDetailUrl = (
  resource: string,
  id: string | number = '',
  groupCode: string | number = '',
): string => `/pages/resource-detail/index?${query(resource, { id, groupCode })}`
