import { computed, onScopeDispose, ref, shallowReactive, shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import { addCompleteInteractLearning, particulars } from '@/apis/interactLearning'
import type { InteractIntro, InteractUnlockState } from '@/apis/records/chatLessons'
import { describeLoadError, useAction } from '@/composables'
import { requireLogin } from '@/store/gate'
import {
  afterOption,
  afterStatement,
  isLocked,
  nextReply,
  openingOf,
  said,
  startText,
  type Line,
  type Sequel,
} from './script'

export interface Lesson {
  id: string
  /** Who shared the link. */
  sharer?: string
  /** 1 when they had a bound phone, else 0. */
  caller?: number
  intro: InteractIntro
  lock: InteractUnlockState
}

/** How long the lesson seems to type. */
const TYPING_MS = 500

/** The chat of one lesson. One line at a time can be tapped: `turn` says which, and what a tap does. */
export function useChat({ id, sharer, intro, lock }: Lesson, share: () => void) {
  const start: Line = { kind: 'reply', text: startText(lock) }
  const lines = shallowReactive<Line[]>([...said(intro.introduce), start])
  if (lock.unlockState) lines.push({ kind: 'friends' })
  /** The place of the option that was chosen, by question. */
  const answers = shallowReactive(new Map<Line, number>())
  /** Why the next step didn't come. The line that asked for it keeps its turn, and only asks again. */
  const failed = ref('')
  let step = 0

  const turn = shallowRef<{ line: Line; run(option: number): unknown } | undefined>({
    line: start,
    run: () => (!isLocked(lock) ? load(1) : requireLogin() && share()), // a guest's friends wouldn't count
  })

  const timers = shallowReactive(new Set<ReturnType<typeof setTimeout>>())
  onScopeDispose(() => timers.forEach(clearTimeout))
  function say(more: Line[]) {
    const timer = setTimeout(() => {
      timers.delete(timer)
      lines.push(...more)
    }, TYPING_MS)
    timers.add(timer)
  }

  function close() {
    turn.value = undefined
    say([...said(`你是否愿意把${intro.title ?? ''}分享帮助更多人`), { kind: 'closing' }])
    addCompleteInteractLearning({ learnId: id }).catch(() => undefined)
  }

  async function load(processNumber: number) {
    const loaded = requireData(await particulars({ interactId: id, processNumber, parentId: sharer }))
    if (!loaded.dataCode) return close()
    step = processNumber
    const opening = openingOf(loaded, step)
    const line = opening[opening.length - 1]
    say(opening)
    turn.value = {
      line,
      run(option) {
        if (line.kind !== 'question') return follow(line, afterStatement(loaded))
        answers.set(line, option)
        return follow(line, afterOption(line.options[option]))
      },
    }
  }

  const moveOn = () => (step < (intro.processCount ?? 0) ? load(step + 1) : close())

  async function follow(tapped: Line, { lines: more, waits }: Sequel) {
    const next = nextReply()
    say(waits ? [...more, next] : more)
    turn.value = { line: waits ? next : tapped, run: moveOn }
    if (!waits) await moveOn()
  }

  const tap = useAction(async (line?: Line, option: number = 0) => {
    if (!turn.value || turn.value.line !== line) return
    failed.value = ''
    try {
      await turn.value.run(option)
    } catch (error) {
      failed.value = describeLoadError(error)
    }
  })

  return {
    lines,
    answers,
    failed,
    tap,
    retry: () => tap(turn.value?.line),
    hasTurn: (line: Line) => turn.value?.line === line,
    typing: computed(() => tap.isRunning.value || timers.size > 0),
  }
}
