import { computed, ref, watch } from 'vue'
import { CONTENT_SOURCE, contentSource } from '@/apis/contentSource'
import { requireData, getUnshownMessage } from '@/apis/http'
import type { VideoSearchHit } from '@/apis/records/videos'
import { getPopularVideos, getVideoSearchList } from '@/apis/videos'
import { useRequest } from '@/composables'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openShortVideo } from '@/services/shortVideos'

/** Searches the short videos. Before the first search, the page shows popular long videos instead. */
export function useVideoSearch() {
  const text = ref('')
  /** The page sets this to false when the user clears the search. */
  const showsResults = ref(false)

  const popularLongVideosRequest = useRequest(async () => (await getPopularVideos()) ?? [])
  const popularLongVideos = computed(() => popularLongVideosRequest.data.value ?? [])
  onReturn(popularLongVideosRequest.reload)

  let latestQuery = ''
  const searchRequest = useRequest(
    async () => {
      // Kept with the results, because they stay on screen while the next search is running.
      const query = latestQuery
      const response = requireData(await getVideoSearchList({ searchKey: query }))
      return { query, rows: response.videoSearchInfoPojoList ?? [], total: response.total }
    },
    { immediate: false },
  )
  watch(searchRequest.error, (error) => {
    // If there are no earlier results to show, the page shows the error itself.
    const hasResults = searchRequest.data.value !== undefined
    if (error && hasResults) toast(getUnshownMessage(error))
  })

  function search(query: string) {
    latestQuery = query
    // Results on screen stay until the new ones have arrived. Hidden results must not appear again in the meantime.
    if (!showsResults.value) searchRequest.data.value = undefined
    showsResults.value = true
    void searchRequest.reload()
  }

  return { text, showsResults, popularLongVideosRequest, popularLongVideos, searchRequest, search }
}

export function openFoundVideo({ id }: VideoSearchHit) {
  // When the user writes a message about the video, the server learns that they have found it by a search.
  contentSource.set({ subTypeOfResource: CONTENT_SOURCE.SEARCH, pkId: id })
  return openShortVideo({ videoId: id, isFromSearch: true })
}
