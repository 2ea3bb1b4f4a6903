/** One page of a list, in the form that most responses have. */
export const pageOf = <Row>(rows: readonly Row[], { page = 1, pageSize = 20 }: Paging) => ({
  list: rows.slice((Number(page) - 1) * Number(pageSize), Number(page) * Number(pageSize)),
  total: rows.length,
})

/** The values are texts if they come from a request's query, and numbers if they come from its body. */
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
