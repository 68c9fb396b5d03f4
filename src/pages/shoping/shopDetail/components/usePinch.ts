import { ref } from 'vue'

/**
 * Enlarges a picture while the user moves two fingers apart. `scale` stays until the next pinch, which starts again
 * from the original size.
 */
export function usePinch() {
  const scale = ref(1)
  let startDistance = 0
  return {
    scale,
    startPinch(event: TouchEvent) {
      startDistance = getFingerDistance(event)
    },
    movePinch(event: TouchEvent) {
      const distance = getFingerDistance(event)
      if (!startDistance || !distance) return
      scale.value = distance / startDistance
      event.stopPropagation() // Without this, the swiper would move to the next picture.
    },
  }
}

/** Returns the distance between two fingers in pixels, or 0 for a single finger. */
function getFingerDistance({ touches }: TouchEvent): number {
  if (touches.length < 2) return 0
  return Math.hypot(touches[0].pageX - touches[1].pageX, touches[0].pageY - touches[1].pageY)
}
