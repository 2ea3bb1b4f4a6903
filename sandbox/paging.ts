/** One page of a list, as most answers carry it. */
export const pageOf = <Row>(rows: readonly Row[], { page = 1, pageSize = 20 }: Paging) => ({
  list: rows.slice((Number(page) - 1) * Number(pageSize), Number(page) * Number(pageSize)),
  total: rows.length,
})

/** Texts if they come from the query, numbers if they come from the body. */
interface Paging {
  page?: string | number
  pageSize?: string | number
}

export const contains = (keyword: unknown, ...texts: readonly unknown[]): boolean =>
  texts
    .join('\n')
    .toLowerCase()
    .includes(
      String(keyword ?? '')
        .trim()
        .toLowerCase(),
    )
