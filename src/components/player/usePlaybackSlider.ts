import { computed, ref, watch } from 'vue'
import { player, seek } from '@/store/player'

/** The slider can't be moved closer to the end than this, so that a slip of the finger doesn't end the item. */
const SECONDS_BEFORE_END = 3

interface SliderItem {
  /** The item is in the player. Only then can the slider be moved. */
  isCurrent(): boolean
  /** The duration in seconds as the server knows it. The player may know it better. */
  getDuration(): number
  /** Where the user has stopped listening, in seconds. */
  getSavedPosition(): number
}

/** The state of a slider from 0 to 100 that shows and changes the position in a recording. */
export function usePlaybackSlider({ isCurrent, getDuration, getSavedPosition }: SliderItem) {
  /** Where the user has dragged the slider to, in seconds, until they let go. */
  const draggedPosition = ref<number>()
  watch(isCurrent, () => {
    draggedPosition.value = undefined
  })

  const duration = computed(() => (isCurrent() && player.duration) || getDuration())
  const position = computed(() => {
    if (draggedPosition.value !== undefined) return draggedPosition.value
    return isCurrent() ? player.position : getSavedPosition()
  })
  const percent = computed(() => (duration.value ? Math.min(100, (position.value / duration.value) * 100) : 0))

  function getSelectedPosition({ target }: Event): number {
    const selectedPercent = Number((target as HTMLInputElement).value)
    const selectedPosition = Math.floor((selectedPercent / 100) * duration.value)
    return Math.min(selectedPosition, Math.floor(duration.value) - SECONDS_BEFORE_END)
  }

  return {
    duration,
    position,
    percent,
    isDragged: computed(() => draggedPosition.value !== undefined),
    canSeek: computed(() => isCurrent() && duration.value > SECONDS_BEFORE_END),
    /** For the `input` event, which the slider sends while it is dragged. */
    onDrag(event: Event) {
      draggedPosition.value = getSelectedPosition(event)
    },
    /** For the `change` event, which the slider sends when it is released. */
    onRelease(event: Event) {
      seek(getSelectedPosition(event))
      draggedPosition.value = undefined
    },
  }
}
