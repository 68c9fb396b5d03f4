import { computed } from 'vue'
import type { SpokenIntroduction } from '@/apis/records/membership'
import { ITEM_TYPE } from '@/apis/records/player'
import { getPictureUrl } from '@/config'
import { isCurrentRecording, pause, playRecording, player, type Recording } from '@/store/player'

/** The player shows this duration until it knows the real one. */
const DEFAULT_DURATION_SECONDS = 60

/**
 * Plays the audio in which the teacher presents a column. The player continues when the user leaves the page. It calls
 * `loadIntroduction` when it needs a new URL, because the server's URLs expire.
 */
export function useIntroduction(
  getIntroduction: () => SpokenIntroduction,
  loadIntroduction: () => Promise<SpokenIntroduction | null>,
) {
  const isPlaying = computed(() => isCurrentRecording(toRecording(getIntroduction())) && !player.paused)

  async function fetchNewSrc() {
    const introduction = await loadIntroduction()
    return introduction?.audioPlayAddress
  }

  return {
    isPlaying,
    /** Starts or pauses the audio. */
    toggle() {
      if (isPlaying.value) return pause()
      return playRecording({ ...toRecording(getIntroduction()), fetchNewSrc })
    },
  }
}

const toRecording = ({
  audioId,
  audioPlayAddress = '',
  duration,
  audioIntroduction = '',
}: SpokenIntroduction): Recording => ({
  id: audioId,
  audioId,
  type: ITEM_TYPE.INTRODUCTION_OR_RANKED_COURSE,
  src: audioPlayAddress,
  title: audioIntroduction,
  duration: duration || DEFAULT_DURATION_SECONDS,
  column: 'Velmora',
  cover: getPictureUrl('/static/icon/app-login.png'),
})
