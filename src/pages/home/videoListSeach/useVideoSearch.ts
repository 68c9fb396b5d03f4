import { computed, ref, watch } from 'vue'
import { required, untold } from '@/apis/http'
import type { NamedVideo } from '@/apis/records/videos'
import { getPopularVideos, getVideoSearchList } from '@/apis/study'
import { useRecord } from '@/habits'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { CAME_BY, noteCameBy, openShortVideo } from '@/services/content'
import { formatText } from '@/utils/text'

/** What is found are short videos; the hot ones are long. */
export function useVideoSearch() {
  const text = ref('')
  const showsResults = ref(false)

  const popular = useRecord(async () => Array.from((await getPopularVideos()) ?? []))
  onReturn(popular.reload)

  let searched = ''
  const found = useRecord(
    async () => {
      const word = searched
      const { videoSearchInfoPojoList: rows = [], total } = required(await getVideoSearchList({ searchKey: word }))
      return { word, rows, total }
    },
    { now: false },
  )
  // Beside the results that stay on screen a failure would go unnoticed.
  watch(found.failure, (failure) => failure && found.data.value && toast(untold(failure)))

  return {
    text,
    showsResults,
    popular,
    hot: computed(() => popular.data.value ?? []),
    found,
    search(word: string) {
      text.value = searched = formatText(word)
      if (!showsResults.value) found.data.value = undefined
      showsResults.value = true
      void found.reload()
    },
  }
}

export function openFound({ id }: NamedVideo) {
  noteCameBy(CAME_BY.SEARCH, id)
  return openShortVideo({ videoId: id, isSearch: true })
}
