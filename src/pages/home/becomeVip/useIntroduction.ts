import { computed } from 'vue'
import type { SpokenIntroduction } from '@/apis/records/membership'
import { picture } from '@/config'
import { isCurrentRecording, pause, playRecording, player, type Recording } from '@/store/player'
import { INTRODUCTION } from '@/store/player/kinds'

const UNKNOWN_LENGTH = 60

function recordingOf({
  audioId,
  audioPlayAddress = '',
  duration,
  audioIntroduction = '',
}: SpokenIntroduction): Recording {
  return {
    id: audioId,
    audioId,
    type: INTRODUCTION,
    src: audioPlayAddress,
    title: audioIntroduction,
    duration: duration || UNKNOWN_LENGTH,
    column: 'Velmora',
    cover: picture('/static/icon/app-login.png'),
  }
}

/** `load` asks for it anew, also when its page has been left. */
export function useIntroduction(of: () => SpokenIntroduction, load: () => Promise<SpokenIntroduction | null>) {
  const playing = computed(() => isCurrentRecording(recordingOf(of())) && !player.paused)
  const renew = async () => (await load())?.audioPlayAddress
  return { playing, toggle: () => (playing.value ? pause() : playRecording({ ...recordingOf(of()), renew })) }
}
