import { shallowRef } from 'vue'
import { hasDraft, removeCheckData, type Whose } from './drafts'

/** Before a fill starts, asks what is to become of an unfinished one. `ResumeDialog` draws the question. */
export function useResume() {
  const waiting = shallowRef<{ whose: Whose; start(): unknown }>()

  function begin(whose: Whose, start: () => unknown) {
    if (hasDraft(whose)) waiting.value = { whose, start }
    else start()
  }

  function answer(resume: boolean) {
    if (!waiting.value) return
    const { whose, start } = waiting.value
    waiting.value = undefined
    if (!resume) removeCheckData(whose)
    start()
  }

  return { waiting, begin, answer }
}
export type Resume = ReturnType<typeof useResume>
