import { computed } from 'vue'
import type { SpokenIntroduction } from '@/apis/records/membership'
import { ITEM_TYPE } from '@/apis/records/player'
import { picture } from '@/config'
import { isCurrentRecording, pause, playRecording, player, type Recording } from '@/store/player'

/** In seconds. Shown until the player knows the real duration. */
const DEFAULT_DURATION = 60

/**
 * Plays the introduction in which the teacher presents a column. The player continues when the user leaves the page, and
 * may then call `loadIntroduction` for a new URL.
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
  type: ITEM_TYPE.COLUMN_INTRODUCTION,
  src: audioPlayAddress,
  title: audioIntroduction,
  duration: duration || DEFAULT_DURATION,
  column: 'Velmora',
  cover: picture('/static/icon/app-login.png'),
})
