import { computed, onScopeDispose, ref, shallowReactive, shallowRef } from 'vue'
import { addCompleteInteractLearning, particulars } from '@/apis/chatLessons'
import { requireData } from '@/apis/http'
import { describeLoadError, useAction } from '@/composables'
import { requireLogin } from '@/store/gate'
import {
  createNextButton,
  createStepLines,
  createTextLines,
  getStartText,
  isLocked,
  respondToAnswer,
  respondToStatement,
  type ChatLine,
  type LessonResponse,
} from './chatLines'
import type { Lesson } from './useLesson'

/** New lines appear after this time. Meanwhile the lesson seems to type. */
const TYPING_MS = 500

/** The line that the user can tap. All others are finished. */
interface ActiveLine {
  line: ChatLine
  /** `answerIndex` is the chosen answer, if the line is a question. */
  onTap(answerIndex: number): unknown
}

/** The chat of a lesson. `shareLesson` runs when the user taps the start button of a locked lesson. */
export function useChat({ id, sharer, intro, lock }: Lesson, shareLesson: () => void) {
  const startButton: ChatLine = { kind: 'reply', text: getStartText(lock) }
  const lines = shallowReactive<ChatLine[]>([...createTextLines(intro.introduce), startButton])
  if (lock.unlockState) lines.push({ kind: 'friends' })

  /** The index of the chosen answer, for each question that the user has answered. */
  const chosenAnswers = shallowReactive(new Map<ChatLine, number>())
  const activeLine = shallowRef<ActiveLine | undefined>({ line: startButton, onTap: startLesson })
  let currentStep = 0

  function startLesson() {
    if (!isLocked(lock)) return showStep(1)
    // The friends of a guest wouldn't count.
    if (requireLogin()) shareLesson()
  }

  async function showStep(stepNumber: number) {
    const request = particulars({ interactId: id, processNumber: stepNumber, parentId: sharer?.userId })
    const step = requireData(await request)
    if (!step.dataCode) return closeLesson()
    currentStep = stepNumber
    const stepLines = createStepLines(step, stepNumber)
    showLines(stepLines)

    const line = stepLines[stepLines.length - 1]
    activeLine.value = {
      line,
      onTap(answerIndex) {
        if (line.kind !== 'question') return showResponse(line, respondToStatement(step))
        chosenAnswers.set(line, answerIndex)
        return showResponse(line, respondToAnswer(line.answers[answerIndex]))
      },
    }
  }

  async function showResponse(tappedLine: ChatLine, { lines: responseLines, waitsForTap }: LessonResponse) {
    if (waitsForTap) {
      const nextButton = createNextButton()
      showLines([...responseLines, nextButton])
      activeLine.value = { line: nextButton, onTap: showNextStep }
      return
    }
    showLines(responseLines)
    // If the next step can't be loaded, a second tap only loads it again, without repeating the response.
    activeLine.value = { line: tappedLine, onTap: showNextStep }
    await showNextStep()
  }

  function showNextStep() {
    const isLastStep = currentStep >= (intro.processCount ?? 0)
    return isLastStep ? closeLesson() : showStep(currentStep + 1)
  }

  function closeLesson() {
    activeLine.value = undefined
    showLines([...createTextLines(`你是否愿意把${intro.title ?? ''}分享帮助更多人`), { kind: 'closing' }])
    // The user has nothing to do with this report, so its failure isn't shown.
    addCompleteInteractLearning({ learnId: id }).catch(() => undefined)
  }

  const typingTimers = shallowReactive(new Set<ReturnType<typeof setTimeout>>())
  onScopeDispose(() => typingTimers.forEach(clearTimeout))
  function showLines(newLines: ChatLine[]) {
    const timer = setTimeout(() => {
      typingTimers.delete(timer)
      lines.push(...newLines)
    }, TYPING_MS)
    typingTimers.add(timer)
  }

  /** Why the next step couldn't be loaded. The active line stays the same, so that the user can try again. */
  const errorMessage = ref('')
  const tapLine = useAction(async (line: ChatLine, answerIndex: number = 0) => {
    if (activeLine.value?.line !== line) return
    errorMessage.value = ''
    try {
      await activeLine.value.onTap(answerIndex)
    } catch (error) {
      errorMessage.value = describeLoadError(error)
    }
  })
  function retry() {
    if (activeLine.value) void tapLine(activeLine.value.line)
  }

  return {
    lines,
    chosenAnswers,
    errorMessage,
    isTyping: computed(() => tapLine.isRunning.value || typingTimers.size > 0),
    isActive: (line: ChatLine) => activeLine.value?.line === line,
    tapLine,
    retry,
  }
}
