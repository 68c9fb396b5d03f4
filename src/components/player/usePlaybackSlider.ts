import { computed, ref, watch } from 'vue'
import { player, seek } from '@/store/player'

/** The slider can't be moved closer to the end than this, so that a slip of the finger doesn't end the item. */
const MIN_SECONDS_BEFORE_END = 3

interface PlaybackSliderOptions {
  /** The slider can be moved only while the item is in the player. */
  isInPlayer(): boolean
  /** The duration in seconds as the server knows it. The player may know it better. */
  getDuration(): number
  /** Where the user stopped listening, in seconds. */
  getSavedPosition(): number
}

/** The state of a slider from 0 to 100 that shows and changes the position in a recording. */
export function usePlaybackSlider({ isInPlayer, getDuration, getSavedPosition }: PlaybackSliderOptions) {
  /** Where the user has dragged the slider to, in seconds, until they let go. */
  const draggedPosition = ref<number>()
  // If another item starts while the user drags, the slider must not keep its position.
  watch(isInPlayer, () => {
    draggedPosition.value = undefined
  })

  const duration = computed(() => {
    const playerDuration = isInPlayer() ? player.duration : 0
    return playerDuration || getDuration() // The player doesn't know the duration until it has loaded the recording.
  })
  const position = computed(() => {
    if (draggedPosition.value !== undefined) return draggedPosition.value
    return isInPlayer() ? player.position : getSavedPosition()
  })
  const percent = computed(() => (duration.value ? Math.min(100, (position.value / duration.value) * 100) : 0))

  function getSelectedPosition({ target }: Event): number {
    const selectedPercent = Number((target as HTMLInputElement).value)
    const selectedPosition = Math.floor((selectedPercent / 100) * duration.value)
    const lastPosition = Math.floor(duration.value) - MIN_SECONDS_BEFORE_END
    return Math.min(selectedPosition, lastPosition)
  }

  return {
    duration,
    position,
    percent,
    isDragging: computed(() => draggedPosition.value !== undefined),
    canSeek: computed(() => isInPlayer() && duration.value > MIN_SECONDS_BEFORE_END),
    /** Shows the position to which the user drags the slider. For its `input` event. */
    onDrag(event: Event) {
      draggedPosition.value = getSelectedPosition(event)
    },
    /**
     * Moves the recording to the position of the slider. For the `change` event, which the slider sends when it is
     * released.
     */
    onRelease(event: Event) {
      if (isInPlayer()) seek(getSelectedPosition(event))
      draggedPosition.value = undefined
    },
  }
}
