/** The response to a search, together with its query. */
export interface SearchResult<T> {
  /** The query that was sent. The user may have changed the text in the search box since. */
  query: string
  total?: number
  rows: T[]
}
