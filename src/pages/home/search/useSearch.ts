import { ref, shallowRef, watch } from 'vue'
import { requireData, getUnshownMessage } from '@/apis/http'
import type { Option, SearchResponse, SearchHit } from '@/apis/records/catalogue'
import { getSearchCourseList, searchForMain } from '@/apis/study'
import type { SearchResult } from '@/components/search/searchResult'
import { useRequest } from '@/composables'
import { toast } from '@/platform/feedback'

type Result = SearchResult<SearchHit> & Pick<SearchResponse, 'categoryPojoList'>

/** Searches the whole catalogue by a text, or lists the courses of a popular category. */
export function useSearch() {
  const text = ref('')
  const showsResults = ref(false)
  const popularCategories = shallowRef<Array<Partial<Option>>>([])

  // With an empty text, the server only sends the popular categories.
  let load = () => searchByText('')
  const request = useRequest(() => load())
  watch(request.data, (result) => {
    popularCategories.value = result?.categoryPojoList ?? popularCategories.value
  })
  watch(request.error, (error) => {
    // Without any content, the page itself shows the error.
    const hasContent = showsResults.value ? request.data.value : popularCategories.value.length
    if (error && hasContent) toast(getUnshownMessage(error))
  })

  function startRequest(newLoad: typeof load) {
    load = newLoad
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
      void startRequest(() => searchByText(query))
      showsResults.value = true
    },
    async searchCategory(category: Partial<Option>) {
      if (!category.code) return
      const textBefore = text.value
      const result = await startRequest(() => searchByCategory(category))
      const hasUserTyped = text.value !== textBefore
      if (!result || hasUserTyped) return
      text.value = result.query
      if (result.rows.length) showsResults.value = true
      else toast('暂无内容')
    },
    clear() {
      showsResults.value = false
      void startRequest(() => searchByText(''))
    },
  }
}

async function searchByText(query: string): Promise<Result> {
  const { searchResultList: rows = [], ...others } = requireData(await searchForMain({ searchKey: query }))
  return { ...others, rows, query }
}

async function searchByCategory({ code, value = '' }: Partial<Option>): Promise<Result> {
  const { searchResultList = [], total } = requireData(await getSearchCourseList({ categoryId: code }))
  return { rows: searchResultList.map((hit) => ({ ...hit, type: 'course' })), total, query: value }
}
