import { computed, shallowRef } from 'vue'
import { clamp } from '@/utils/numbers'

/** A touch that moves less than this is a tap. */
const MIN_DRAG_PX = 10

interface Position {
  left: number
  top: number
}

interface DragStart extends Position {
  pointerX: number
  pointerY: number
  maxLeft: number
  maxTop: number
}

/**
 * Lets the user drag a floating button out of the way. When it is released, it moves back to its edge of the screen,
 * but stays at its new height.
 *
 * The button needs `position: absolute` and `touch-action: none`. When the user stops dragging, the browser also sends
 * a click, which the caller ignores if `wasDragged()` is true.
 *
 *     const { style, listeners, wasDragged } = useEdgeDrag()
 *     <button :style="style" v-on="listeners" @click="open">
 */
export function useEdgeDrag() {
  /** Where the user has moved the button. While `left` or `top` is missing, the button's own CSS sets it. */
  const position = shallowRef<Partial<Position>>({})
  let dragStart: DragStart | undefined
  let hasMoved = false

  function onPointerDown(event: PointerEvent) {
    const button = event.currentTarget as HTMLElement
    const container = button.offsetParent as HTMLElement
    button.setPointerCapture(event.pointerId)
    hasMoved = false
    dragStart = {
      pointerX: event.clientX,
      pointerY: event.clientY,
      left: button.offsetLeft,
      top: button.offsetTop,
      maxLeft: container.clientWidth - button.offsetWidth,
      maxTop: container.clientHeight - button.offsetHeight,
    }
  }
  function onPointerMove({ clientX, clientY }: PointerEvent) {
    if (!dragStart) return
    const deltaX = clientX - dragStart.pointerX
    const deltaY = clientY - dragStart.pointerY
    if (Math.max(Math.abs(deltaX), Math.abs(deltaY)) >= MIN_DRAG_PX) hasMoved = true
    if (!hasMoved) return
    position.value = {
      left: clamp(dragStart.left + deltaX, 0, dragStart.maxLeft),
      top: clamp(dragStart.top + deltaY, 0, dragStart.maxTop),
    }
  }
  function onPointerUp() {
    dragStart = undefined
    position.value = { top: position.value.top } // Without `left`, the button is back at its edge.
  }

  const style = computed(() => {
    const { left, top } = position.value
    return {
      ...(left !== undefined && { left: `${left}px`, right: 'auto' }),
      ...(top !== undefined && { top: `${top}px`, bottom: 'auto' }),
    }
  })
  return {
    style,
    listeners: {
      pointerdown: onPointerDown,
      pointermove: onPointerMove,
      pointerup: onPointerUp,
      pointercancel: onPointerUp,
    },
    /** Whether the latest touch has dragged the button. */
    wasDragged: () => hasMoved,
  }
}
