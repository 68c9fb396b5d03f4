import { ref, shallowRef, watch } from 'vue'
import { getSearchCourseList, searchForMain } from '@/apis/catalogue'
import { requireData, getUnshownMessage } from '@/apis/http'
import type { FilterOption } from '@/apis/records/catalogue'
import type { SearchResponse, SearchHit } from '@/apis/records/search'
import type { SearchResult } from '@/components/search/searchResult'
import { useRequest } from '@/composables'
import { toast } from '@/platform/feedback'

type LessonSearchResult = SearchResult<SearchHit> & Pick<SearchResponse, 'categoryPojoList'>

/** The server may leave out the code or the name. */
type PopularCategory = Partial<FilterOption>

/** Searches all lessons by a text, or lists the courses of a popular category. */
export function useSearch() {
  const text = ref('')
  /** Whether the page shows the results. Otherwise, it shows the popular categories. */
  const showsResults = ref(false)
  const popularCategories = shallowRef<PopularCategory[]>([])

  /** Repeats the latest search, so that the user can retry it. At first, this loads the popular categories. */
  let runLatestSearch: () => Promise<LessonSearchResult> = loadPopularCategories
  const request = useRequest(() => runLatestSearch())
  watch(request.data, (result) => {
    if (result?.categoryPojoList) popularCategories.value = result.categoryPojoList
  })
  watch(request.error, (error) => {
    // If the page has nothing else to show, it shows the error itself.
    const hasContent = showsResults.value ? request.data.value !== undefined : popularCategories.value.length > 0
    if (error && hasContent) toast(getUnshownMessage(error))
  })

  function startSearch(newSearch: typeof runLatestSearch) {
    runLatestSearch = newSearch
    // Results on screen stay until the new ones have arrived. Hidden results must not appear again in the meantime.
    if (!showsResults.value) request.data.value = undefined
    return request.reload()
  }

  return {
    text,
    showsResults,
    popularCategories,
    request,
    search(query: string) {
      // Before the results are shown, because `startSearch` removes the old ones only while they are hidden.
      void startSearch(() => searchByText(query))
      showsResults.value = true
    },
    async searchCategory(category: PopularCategory) {
      if (!category.code) return
      const textBefore = text.value
      const result = await startSearch(() => loadCoursesOf(category))
      const hasUserTyped = text.value !== textBefore
      if (!result || hasUserTyped) return
      text.value = result.query
      if (result.rows.length) showsResults.value = true
      else toast('暂无内容')
    },
    showPopularCategories() {
      showsResults.value = false
      void startSearch(loadPopularCategories)
    },
  }
}

async function searchByText(query: string): Promise<LessonSearchResult> {
  const { searchResultList = [], total, categoryPojoList } = requireData(await searchForMain({ searchKey: query }))
  return { rows: searchResultList, total, query, categoryPojoList }
}

/** For an empty text, the server finds nothing. It only sends the popular categories. */
const loadPopularCategories = () => searchByText('')

async function loadCoursesOf({ code, value: name = '' }: PopularCategory): Promise<LessonSearchResult> {
  const { searchResultList = [], total } = requireData(await getSearchCourseList({ categoryId: code }))
  return { rows: searchResultList.map((course) => ({ ...course, type: 'course' })), total, query: name }
}
