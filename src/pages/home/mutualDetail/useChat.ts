import { computed, onScopeDispose, ref, shallowReactive, shallowRef } from 'vue'
import { addCompleteInteractLearning, fetchStep } from '@/apis/chatLessons'
import { requireData } from '@/apis/http'
import type { ChatStep } from '@/apis/records/chatLessons'
import { describeLoadError } from '@/composables'
import { requireLogin } from '@/store/gate'
import { undefinedOnError } from '@/utils/wait'
import {
  createNextReply,
  createStepLines,
  createTextLines,
  respondToAnswer,
  respondToStatement,
  type ChatLine,
} from './chatLines'
import { getStartText, isLocked, needsFriends } from './lessonLock'
import type { Lesson } from './useLesson'

/** New lines appear after this time. Meanwhile the lesson seems to type. */
const TYPING_MS = 500

/**
 * The chat of a lesson. `runLesson` is its script, from the start button to the end: it adds lines, and waits for the
 * user's taps between them. `shareLesson` runs when the user taps the start button of a locked lesson.
 */
export function useChat({ id, sharer, intro, lock }: Lesson, shareLesson: () => void) {
  const startButton: ChatLine = { kind: 'reply', text: getStartText(lock) }
  const firstLines = [...createTextLines(intro.introduce), startButton]
  if (needsFriends(lock)) firstLines.push({ kind: 'friends' })
  const { lines, typeLines, isTyping } = useTypedLines(firstLines)

  const { activeLine, waitForTap, tapLine } = useActiveLine()
  /** The index of the chosen answer, for each question that the user has answered. */
  const chosenAnswers = shallowReactive(new Map<ChatLine, number>())
  const isLoadingStep = ref(false)
  /** Why the next step couldn't be loaded. */
  const errorMessage = ref('')

  async function runLesson() {
    await waitForTap(startButton)
    // Once friends have unlocked the lesson, the user has to open the page again. `lock` doesn't change meanwhile.
    while (isLocked(lock)) {
      // Friends only count for the user whose id is in the shared link, so guests have to log in first.
      if (requireLogin()) shareLesson()
      await waitForTap(startButton)
    }

    const stepCount = intro.processCount || 1
    for (let stepNumber = 1; stepNumber <= stepCount; stepNumber++) {
      const step = await loadStep(stepNumber)
      // If the lesson has fewer steps than announced, the server sends a record with the `dataCode` 0.
      const isStepMissing = !step.dataCode
      if (isStepMissing) break
      await showStep(step, stepNumber)
    }
    finishLesson()
  }

  /**
   * Loads a step. If that fails, the user can try again: with the retry button, or with another tap on the last line.
   */
  async function loadStep(stepNumber: number): Promise<ChatStep> {
    for (;;) {
      errorMessage.value = ''
      isLoadingStep.value = true
      try {
        return requireData(await fetchStep({ interactId: id, processNumber: stepNumber, parentId: sharer?.userId }))
      } catch (error) {
        errorMessage.value = describeLoadError(error)
      } finally {
        isLoadingStep.value = false
      }
      await waitForTap(activeLine.value!) // The line that the user has tapped last.
    }
  }

  /** Shows a step and, after the user's reply, what the lesson says to it. Ends when the next step can follow. */
  async function showStep(step: ChatStep, stepNumber: number) {
    const stepLines = createStepLines(step, stepNumber)
    typeLines(stepLines)
    const lastLine = stepLines[stepLines.length - 1] // A question, or the reply "下一步".
    const answerIndex = await waitForTap(lastLine)

    if (lastLine.kind === 'question') chosenAnswers.set(lastLine, answerIndex)
    const response =
      lastLine.kind === 'question' ? respondToAnswer(lastLine.answers[answerIndex]) : respondToStatement(step)
    if (!response.waitsForTap) {
      typeLines(response.lines)
      return
    }
    const nextReply = createNextReply()
    typeLines([...response.lines, nextReply])
    await waitForTap(nextReply)
  }

  /** Ends the chat, and asks the user to share the lesson. */
  function finishLesson() {
    activeLine.value = undefined
    typeLines([...createTextLines(`你是否愿意把${intro.title ?? ''}分享帮助更多人`), { kind: 'closing' }])
    // If this report fails, the user needn't know.
    void undefinedOnError(addCompleteInteractLearning({ learnId: id }))
  }

  void runLesson()

  return {
    lines,
    chosenAnswers,
    errorMessage,
    isTyping: computed(() => isLoadingStep.value || isTyping.value),
    isActive: (line: ChatLine) => line === activeLine.value,
    tapLine,
    retry() {
      if (activeLine.value) tapLine(activeLine.value)
    },
  }
}

/** Waits for taps on a line of the chat. Only one line reacts to them: the latest one with a button. */
function useActiveLine() {
  const activeLine = shallowRef<ChatLine>()
  let onTap: (answerIndex: number) => void

  /**
   * Makes the line active, and resolves when the user taps it: for a question, with the index of the chosen answer. If
   * the page closes before, nothing more happens.
   */
  function waitForTap(line: ChatLine): Promise<number> {
    activeLine.value = line
    return new Promise((resolve) => {
      onTap = resolve
    })
  }

  /** Ends `waitForTap` if the line is active. Further taps have no effect until the lesson waits for the next one. */
  function tapLine(line: ChatLine, answerIndex = 0) {
    if (line === activeLine.value) onTap(answerIndex)
  }

  return { activeLine, waitForTap, tapLine }
}

/** The lines on screen. `typeLines` adds new ones after a pause, as if the lesson were typing them. */
function useTypedLines(firstLines: ChatLine[]) {
  const lines = shallowReactive([...firstLines])
  const timers = shallowReactive(new Set<ReturnType<typeof setTimeout>>())
  onScopeDispose(() => timers.forEach((timer) => clearTimeout(timer)))

  function typeLines(newLines: ChatLine[]) {
    const timer = setTimeout(() => {
      timers.delete(timer)
      lines.push(...newLines)
    }, TYPING_MS)
    timers.add(timer)
  }

  return { lines, typeLines, isTyping: computed(() => timers.size > 0) }
}
