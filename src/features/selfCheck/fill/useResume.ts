import { shallowRef } from 'vue'
import { doubtAbout } from '@/services/attempts'
import { hasDraft, removeCheckData, type Whose } from './drafts'
import { aboutCheck, usePersonalData } from './usePersonalData'

/** Before a fill starts, asks what is to become of an unfinished one. `ResumeDialog` draws the question. */
export function useResume() {
  const waiting = shallowRef<{ whose: Whose; start(): unknown }>()
  const person = usePersonalData(() => waiting.value?.whose)

  function begin(whose: Whose, start: () => unknown) {
    if (hasDraft(whose)) waiting.value = { whose, start }
    else start()
  }

  function answer(resume: boolean) {
    if (!waiting.value) return
    const { whose, start } = waiting.value
    if (!resume) {
      removeCheckData(whose)
      person.clear()
      doubtAbout(aboutCheck(whose)).clear()
    }
    waiting.value = undefined
    start()
  }

  return { waiting, begin, answer }
}
export type Resume = ReturnType<typeof useResume>
