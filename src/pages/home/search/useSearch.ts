import { ref, shallowRef, watch } from 'vue'
import { getSearchCourseList, searchForMain } from '@/apis/catalogue'
import { requireData, getUnshownMessage } from '@/apis/http'
import type { FilterOption, SearchResponse, SearchHit } from '@/apis/records/catalogue'
import type { SearchResult } from '@/components/search/searchResult'
import { useRequest } from '@/composables'
import { toast } from '@/platform/feedback'

type Result = SearchResult<SearchHit> & Pick<SearchResponse, 'categoryPojoList'>

/** Searches all lessons by a text, or lists the courses of a popular category. */
export function useSearch() {
  const text = ref('')
  const showsResults = ref(false)
  const popularCategories = shallowRef<Array<Partial<FilterOption>>>([])

  /** What the user has searched for last. A retry loads the same again. */
  let loadResult: () => Promise<Result> = loadPopularCategories
  const request = useRequest(() => loadResult())
  watch(request.data, (result) => {
    popularCategories.value = result?.categoryPojoList ?? popularCategories.value
  })
  watch(request.error, (error) => {
    // The page only shows an error in place of missing content.
    const hasContent = showsResults.value ? request.data.value !== undefined : popularCategories.value.length > 0
    if (error && hasContent) toast(getUnshownMessage(error))
  })

  function load(newLoadResult: typeof loadResult) {
    loadResult = newLoadResult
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
      text.value = query
      void load(() => searchByText(query))
      showsResults.value = true
    },
    async searchCategory(category: Partial<FilterOption>) {
      if (!category.code) return
      const textBefore = text.value
      const result = await load(() => loadCoursesOf(category))
      const hasUserTyped = text.value !== textBefore
      if (!result || hasUserTyped) return
      text.value = result.query
      if (result.rows.length) showsResults.value = true
      else toast('暂无内容')
    },
    clear() {
      showsResults.value = false
      void load(loadPopularCategories)
    },
  }
}

async function searchByText(query: string): Promise<Result> {
  const { searchResultList: rows = [], ...others } = requireData(await searchForMain({ searchKey: query }))
  return { ...others, rows, query }
}

/** For an empty text, the server finds nothing. It only sends the popular categories. */
const loadPopularCategories = () => searchByText('')

async function loadCoursesOf({ code, value = '' }: Partial<FilterOption>): Promise<Result> {
  const { searchResultList = [], total } = requireData(await getSearchCourseList({ categoryId: code }))
  return { rows: searchResultList.map((hit) => ({ ...hit, type: 'course' })), total, query: value }
}
