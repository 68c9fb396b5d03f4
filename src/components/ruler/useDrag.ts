import { ref, type Ref } from 'vue'

/** A flick goes on for as long as this at its last speed. */
const FLICK_MS = 140
/** A finger that has rested this long before it lifts didn't flick. */
const REST_MS = 80

/** Finger or mouse pull `offset` along one axis; `dropped` is told where it would come to rest. */
export function useDrag(offset: Ref<number>, axis: 'clientX' | 'clientY', dropped: (offset: number) => void) {
  const pointer = ref<number>()
  let last = { at: 0, time: 0, speed: 0 }

  function end(event: PointerEvent) {
    if (event.pointerId !== pointer.value) return
    pointer.value = undefined
    dropped(offset.value + (event.timeStamp - last.time < REST_MS ? last.speed * FLICK_MS : 0))
  }

  const listeners = {
    pointerdown(event: PointerEvent) {
      const box = event.currentTarget as HTMLElement
      box.setPointerCapture(event.pointerId)
      pointer.value = event.pointerId
      last = { at: event[axis], time: event.timeStamp, speed: 0 }
    },
    pointermove(event: PointerEvent) {
      if (event.pointerId !== pointer.value) return
      const way = last.at - event[axis]
      last = { at: event[axis], time: event.timeStamp, speed: way / Math.max(8, event.timeStamp - last.time) }
      offset.value += way
    },
    pointerup: end,
    pointercancel: end,
  }
  return { pointer, listeners }
}
