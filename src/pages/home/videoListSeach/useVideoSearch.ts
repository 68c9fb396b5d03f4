import { computed } from 'vue'
import { CONTENT_SOURCE, contentSource } from '@/apis/contentSource'
import { requireData } from '@/apis/http'
import type { VideoSearchHit } from '@/apis/records/videos'
import { getPopularVideos, getVideoSearchList } from '@/apis/videos'
import { useSearchResults } from '@/components/search/useSearchResults'
import { useRequest } from '@/composables'
import { onReturn } from '@/navigation'
import { openShortVideo } from '@/services/shortVideos'
import { toList } from '@/utils/lists'

/**
 * Searches the short videos. Before the first search, the page suggests popular videos. The server only has a list of
 * popular long videos, so those open on another page than the results.
 */
export function useVideoSearch() {
  const popularLongVideosRequest = useRequest(async () => toList(await getPopularVideos()))
  const popularLongVideos = computed(() => popularLongVideosRequest.data.value ?? [])
  onReturn(popularLongVideosRequest.reload)

  const { showsResults, resultsRequest, showResultsOf, hideResults } = useSearchResults(async (query: string) => {
    const response = requireData(await getVideoSearchList({ searchKey: query }))
    return { query, rows: toList(response.videoSearchInfoPojoList), total: response.total }
  })

  return {
    popularLongVideosRequest,
    popularLongVideos,
    showsResults,
    resultsRequest,
    search: showResultsOf,
    hideResults,
  }
}

export function openFoundVideo({ id }: VideoSearchHit) {
  // When the user writes a message about the video, the server learns that they have found it by a search.
  contentSource.set({ subTypeOfResource: CONTENT_SOURCE.SEARCH, pkId: id })
  return openShortVideo({ videoId: id, isFromSearch: true })
}
