import { computed, ref, watch } from 'vue'
import { CONTENT_SOURCE, contentSource } from '@/apis/contentSource'
import { requireData, getUnshownMessage } from '@/apis/http'
import type { NamedVideo } from '@/apis/records/videos'
import { getPopularVideos, getVideoSearchList } from '@/apis/videos'
import { useRequest } from '@/composables'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openShortVideo } from '@/services/shortVideos'
import { formatText } from '@/utils/text'

/** Searches the short videos. Before the first search, the page shows popular videos. Those are not short videos, but lessons. */
export function useVideoSearch() {
  const text = ref('')
  const showsResults = ref(false)

  const popularRequest = useRequest(async () => Array.from((await getPopularVideos()) ?? []))
  const popularVideos = computed(() => popularRequest.data.value ?? [])
  onReturn(popularRequest.reload)

  let latestQuery = ''
  const searchRequest = useRequest(
    async () => {
      // The results name the query that they belong to, because `latestQuery` may change while the request is running.
      const query = latestQuery
      const response = requireData(await getVideoSearchList({ searchKey: query }))
      return { query, rows: response.videoSearchInfoPojoList ?? [], total: response.total }
    },
    { immediate: false },
  )
  // While earlier results are shown, the page itself shows no error.
  watch(searchRequest.error, (error) => {
    if (error && searchRequest.data.value) toast(getUnshownMessage(error))
  })

  function search(query: string) {
    latestQuery = formatText(query)
    text.value = latestQuery
    if (!showsResults.value) searchRequest.data.value = undefined
    showsResults.value = true
    void searchRequest.reload()
  }

  return { text, showsResults, popularRequest, popularVideos, searchRequest, search }
}

export function openFoundVideo({ id }: NamedVideo) {
  contentSource.set({ subTypeOfResource: CONTENT_SOURCE.SEARCH, pkId: id })
  return openShortVideo({ videoId: id, isSearch: true })
}
