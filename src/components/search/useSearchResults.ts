import { ref, watch } from 'vue'
import { getMessageToShow } from '@/apis/http'
import { useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import type { SearchResult } from './searchResult'

/**
 * The results of the latest search, for a page with `SearchPage` and `SearchResults`. While a search is running, the
 * results of the previous one stay on screen. They also stay if the new search fails.
 */
export function useSearchResults<Search, Row>(fetchResults: (search: Search) => Promise<SearchResult<Row>>) {
  /** Whether the page shows the results. Otherwise, it shows previous queries and popular searches. */
  const showsResults = ref(false)
  let latestSearch: Search
  const request = useRequest(() => fetchResults(latestSearch), { immediate: false })

  watch(request.error, (error) => {
    const doesPageShowError = showsResults.value && request.data.value === undefined
    if (error && !doesPageShowError) toast(getMessageToShow(error))
  })

  /**
   * Loads the results without showing them. Resolves with `undefined` if the search has failed, or if a later one has
   * replaced it.
   */
  function loadResults(search: Search) {
    latestSearch = search
    return request.reload()
  }

  function showResultsOf(search: Search) {
    showsResults.value = true
    void loadResults(search)
  }

  /** Hides the results and removes them, so that they don't appear again while the next search is running. */
  function hideResults() {
    showsResults.value = false
    request.reset()
  }

  return { showsResults, resultsRequest: request, loadResults, showResultsOf, hideResults }
}
