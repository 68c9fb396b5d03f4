import { computed, shallowRef } from 'vue'
import { clamp } from '@/utils/numbers'

/** In px: what still counts as a tap, whichever way the finger slipped. */
const TAP = 10

interface Spot {
  left: number
  top: number
}

/** A button that can be dragged out of the way. Let go, it returns to its edge and keeps its height. */
export function useEdgeDrag() {
  const spot = shallowRef<Partial<Spot>>({})
  let start: (Spot & { x: number; y: number; right: number; bottom: number }) | undefined
  let moved = false

  function down(event: PointerEvent) {
    const button = event.currentTarget as HTMLElement
    const room = button.offsetParent as HTMLElement
    button.setPointerCapture(event.pointerId)
    moved = false
    start = {
      x: event.clientX,
      y: event.clientY,
      left: button.offsetLeft,
      top: button.offsetTop,
      right: room.clientWidth - button.offsetWidth,
      bottom: room.clientHeight - button.offsetHeight,
    }
  }
  function move({ clientX, clientY }: PointerEvent) {
    if (!start) return
    const dx = clientX - start.x
    const dy = clientY - start.y
    moved ||= Math.max(Math.abs(dx), Math.abs(dy)) >= TAP
    if (moved)
      spot.value = {
        left: clamp(start.left + dx, 0, start.right),
        top: clamp(start.top + dy, 0, start.bottom),
      }
  }
  function up() {
    start = undefined
    spot.value = { top: spot.value.top }
  }

  const style = computed(() => {
    const { left, top } = spot.value
    return {
      ...(left !== undefined && { left: `${left}px`, right: 'auto' }),
      ...(top !== undefined && { top: `${top}px`, bottom: 'auto' }),
    }
  })
  return { style, moved: () => moved, on: { pointerdown: down, pointermove: move, pointerup: up, pointercancel: up } }
}
