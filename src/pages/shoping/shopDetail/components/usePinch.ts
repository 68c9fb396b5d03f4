import { ref } from 'vue'

const spread = ({ touches }: TouchEvent) =>
  touches.length < 2 ? 0 : Math.hypot(touches[0].pageX - touches[1].pageX, touches[0].pageY - touches[1].pageY)

/** How far two fingers have moved apart since they came down. The factor stays until the next pinch. */
export function usePinch() {
  const scale = ref(1)
  let start = 0
  return {
    scale,
    begin(event: TouchEvent) {
      start = spread(event)
    },
    move(event: TouchEvent) {
      const now = spread(event)
      if (!start || !now) return
      scale.value = now / start
      event.stopPropagation() // a pinch turns no page
    },
  }
}
