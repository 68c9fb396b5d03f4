import type { useLater } from '@/habits'
import { toast } from '@/platform/feedback'

/** A finger that stays on its place. One state serves all: there is one such finger at a time. */
const HOLD_MS = 350
const ECHO_MS = 200
const WANDER = 10
let timer: ReturnType<typeof setTimeout> | undefined
let from = { x: 0, y: 0 }
let held: Element | undefined

function lifted() {
  clearTimeout(timer)
  removeEventListener('pointerup', lifted)
  removeEventListener('pointercancel', lifted)
  setTimeout(() => {
    held = undefined
  }, ECHO_MS)
}

/** The lift of a finger that stayed arrives as a tap too; it isn't meant as one. */
export const isEcho = ({ target }: Event) => Boolean(held?.contains(target as Node))

/** For `@click.capture` around what is held. */
export function stopEcho(event: Event) {
  if (isEcho(event)) event.stopPropagation()
}

/** What a finger that stays on a member's text is told. */
export const refuseCopy = (later: ReturnType<typeof useLater>) => later(350, () => toast('内容不支持复制'))

/** For `v-bind`: runs when a finger stays, or by a right click. */
export const onHold = (run: () => void) => ({
  onPointerdown({ button, clientX: x, clientY: y, currentTarget }: PointerEvent) {
    if (button !== 0) return
    from = { x, y }
    clearTimeout(timer)
    timer = setTimeout(() => {
      held = currentTarget as Element
      run()
    }, HOLD_MS)
    addEventListener('pointerup', lifted)
    addEventListener('pointercancel', lifted)
  },
  onPointermove({ clientX, clientY }: PointerEvent) {
    if (Math.hypot(clientX - from.x, clientY - from.y) > WANDER) clearTimeout(timer)
  },
  onContextmenu(event: MouseEvent) {
    event.preventDefault()
    if (event.button === 2 && !held) run()
  },
})
