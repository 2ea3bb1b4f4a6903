const query = (resource: string, names: Readonly<Record<string, string | number>>): string =>
  Object.entries(names).reduce(
    (address, [name, value]) => (value ? `${address}&${name}=${encodeURIComponent(value)}` : address),
    `resource=${resource}`,
  )

/** The address of the page that lists the records of one kind. */
export const resourceListUrl = (resource: string, groupCode: string | number = ''): string =>
  `/pages/resource/index?${query(resource, { groupCode })}`

/** The address of the page that shows one record. */
export const resourceDetailUrl = (
  resource: string,
  id: string | number = '',
  groupCode: string | number = '',
): string => `/pages/resource-detail/index?${query(resource, { id, groupCode })}`
