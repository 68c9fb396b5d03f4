import { computed } from 'vue'
import type { SpokenIntroduction } from '@/apis/records/membership'
import { picture } from '@/config'
import { pause, playRecording, player } from '@/store/player'
import { INTRODUCTION } from '@/store/player/kinds'

const UNKNOWN_LENGTH = 60

export function useIntroduction(of: () => SpokenIntroduction) {
  const playing = computed(
    () => player.item?.type === INTRODUCTION && player.item.id === of().audioId && !player.paused,
  )
  return {
    playing,
    toggle() {
      const { audioId, audioPlayAddress = '', duration, audioIntroduction } = of()
      if (playing.value) return pause()
      playRecording({
        id: audioId,
        audioId,
        type: INTRODUCTION,
        src: audioPlayAddress,
        title: audioIntroduction,
        duration: duration || UNKNOWN_LENGTH,
        column: 'Velmora',
        cover: picture('/static/icon/app-login.png'),
      })
    },
  }
}
