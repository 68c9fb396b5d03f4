/** The search for lessons. Field names are the server's. */

import type { FilterOption } from './catalogue'

export interface SearchResponse {
  /** Categories that the search page suggests. */
  categoryPojoList?: Array<Partial<FilterOption>>
  searchResultList?: SearchHit[]
  total?: number
}

export interface SearchHit {
  id: number
  /** HTML, in which the searched text is highlighted. */
  title?: string
  /** `course`, `video`, `audio`, `publicLecture` or `article`. */
  type?: string
}
