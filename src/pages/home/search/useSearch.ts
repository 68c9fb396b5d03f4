import { computed, ref } from 'vue'
import { getSearchCourseList, searchForMain } from '@/apis/catalogue'
import { requireData } from '@/apis/http'
import type { FilterOption } from '@/apis/records/catalogue'
import type { SearchHit } from '@/apis/records/search'
import type { SearchResult } from '@/components/search/searchResult'
import { useSearchResults } from '@/components/search/useSearchResults'
import { useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { toList } from '@/utils/lists'

/** The server may leave out the code or the name. */
type PopularCategory = Partial<FilterOption>

interface LessonSearch {
  /** What the user searches for. If they have tapped a popular category, this is its name. */
  query: string
  /** Set only for a popular category. */
  categoryCode?: FilterOption['code']
}

/** Searches all lessons by a text, or lists the courses of a popular category. */
export function useSearch() {
  /** The text in the search box. */
  const text = ref('')
  const { showsResults, resultsRequest, loadResults, showResultsOf, hideResults } = useSearchResults(fetchResults)

  const popularCategoriesRequest = useRequest(fetchPopularCategories)
  const popularCategories = computed(() => popularCategoriesRequest.data.value ?? [])

  /** Shows the courses of a category. If it has none, the page stays as it is. */
  async function searchCategory({ code: categoryCode, value: name = '' }: PopularCategory) {
    if (!categoryCode) return
    const textBefore = text.value
    const results = await loadResults({ query: name, categoryCode })
    if (!results) return

    const hasUserTyped = text.value !== textBefore
    if (hasUserTyped) {
      // The name of the category must not replace the new text, for which a search is about to start.
      hideResults()
      return
    }
    text.value = name
    if (results.rows.length) {
      showsResults.value = true
    } else {
      hideResults()
      toast('暂无内容')
    }
  }

  /** Runs when the user clears the search box. */
  function showPopularCategories() {
    hideResults()
    void popularCategoriesRequest.reload()
  }

  return {
    text,
    showsResults,
    resultsRequest,
    popularCategoriesRequest,
    popularCategories,
    search: (query: string) => showResultsOf({ query }),
    searchCategory,
    showPopularCategories,
  }
}

async function fetchResults({ query, categoryCode }: LessonSearch): Promise<SearchResult<SearchHit>> {
  if (categoryCode === undefined) {
    const { searchResultList: rows, total } = requireData(await searchForMain({ searchKey: query }))
    return { query, rows: toList(rows), total }
  }
  const { searchResultList: courses, total } = requireData(await getSearchCourseList({ categoryId: categoryCode }))
  return { query, rows: toList(courses).map((course) => ({ ...course, type: 'course' })), total }
}

/** The server sends the popular categories with each search. For an empty text, it sends nothing else. */
async function fetchPopularCategories(): Promise<PopularCategory[]> {
  const { categoryPojoList } = requireData(await searchForMain({ searchKey: '' }))
  return toList(categoryPojoList)
}
