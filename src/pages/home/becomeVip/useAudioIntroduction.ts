import { computed, type Ref } from 'vue'
import type { SpokenIntroduction } from '@/apis/records/membership'
import { ITEM_TYPE } from '@/apis/records/player'
import { getPictureUrl } from '@/config'
import { isCurrentRecording, pause, playRecording, player, type Recording } from '@/store/player'

/** The player shows this duration until it knows the real one. */
const DEFAULT_DURATION_SECONDS = 60

/**
 * Plays the audio in which the teacher presents a column. The player continues when the user leaves the page. Since the
 * server's URLs expire, it may need a new one, which `fetchNewSrc` loads.
 */
export function useAudioIntroduction(
  introduction: Readonly<Ref<SpokenIntroduction | undefined>>,
  fetchNewSrc: () => Promise<string | undefined>,
) {
  const recording = computed(() => (introduction.value ? toRecording(introduction.value) : undefined))
  const isPlaying = computed(
    () => recording.value !== undefined && isCurrentRecording(recording.value) && !player.paused,
  )

  /** Starts or pauses the audio. */
  function toggle() {
    if (isPlaying.value) pause()
    else if (recording.value) playRecording({ ...recording.value, fetchNewSrc })
  }

  return { isPlaying, toggle }
}

function toRecording(introduction: SpokenIntroduction): Recording {
  const { audioId, audioPlayAddress = '', audioIntroduction: title = '', duration } = introduction
  return {
    id: audioId, // The player needs an id, and an introduction only has that of its recording.
    audioId,
    type: ITEM_TYPE.INTRODUCTION_OR_RANKED_COURSE,
    src: audioPlayAddress,
    title,
    duration: duration || DEFAULT_DURATION_SECONDS,
    // In place of a column and its cover, the player shows the name and the logo of the app.
    column: 'Velmora',
    cover: getPictureUrl('/static/icon/app-login.png'),
  }
}
