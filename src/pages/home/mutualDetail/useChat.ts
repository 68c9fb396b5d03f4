import { computed, onScopeDispose, ref, shallowReactive, shallowRef } from 'vue'
import { addCompleteInteractLearning, particulars as fetchStep } from '@/apis/chatLessons'
import { requireData } from '@/apis/http'
import { describeLoadError, useAction } from '@/composables'
import { requireLogin } from '@/store/gate'
import { undefinedOnError } from '@/utils/wait'
import {
  createNextReply,
  createStepLines,
  createTextLines,
  respondToAnswer,
  respondToStatement,
  type ChatLine,
  type LessonResponse,
} from './chatLines'
import { getStartText, isLocked, needsFriends } from './lessonLock'
import type { Lesson } from './useLesson'

/** New lines appear after this time. Meanwhile the lesson seems to type. */
const TYPING_MS = 500

/** The line that the user can tap. All others are finished. */
interface ActiveLine {
  line: ChatLine
  /** `answerIndex` is the chosen answer, if the line is a question. */
  onTap(answerIndex: number): void | Promise<void>
}

/** The chat of a lesson. `shareLesson` runs when the user taps the start button of a locked lesson. */
export function useChat({ id, sharer, intro, lock }: Lesson, shareLesson: () => void) {
  const startButton: ChatLine = { kind: 'reply', text: getStartText(lock) }
  const firstLines = [...createTextLines(intro.introduce), startButton]
  if (needsFriends(lock)) firstLines.push({ kind: 'friends' })
  const { lines, typeLines, isTyping } = useTypedLines(firstLines)

  /** The index of the chosen answer, for each question that the user has answered. */
  const chosenAnswers = shallowReactive(new Map<ChatLine, number>())
  /**
   * Each tap on this line leads on: from the start button to the first step, from a step to the lesson's response, and
   * from there to the next step. After the last step, there is no active line.
   */
  const activeLine = shallowRef<ActiveLine | undefined>({ line: startButton, onTap: startLesson })
  let currentStepNumber = 0
  /** Why the next step couldn't be loaded. The active line stays the same, so that the user can try again. */
  const errorMessage = ref('')

  async function startLesson() {
    if (!isLocked(lock)) {
      await showStep(1)
      return
    }
    // Friends only count for the user whose id is in the shared link, so guests have to log in first.
    if (requireLogin()) shareLesson()
  }

  async function showStep(stepNumber: number) {
    const step = requireData(await fetchStep({ interactId: id, processNumber: stepNumber, parentId: sharer?.userId }))
    // If the lesson has no step with this number, the server sends a record with the `dataCode` 0.
    const isStepMissing = !step.dataCode
    if (isStepMissing) {
      finishLesson()
      return
    }
    currentStepNumber = stepNumber
    const stepLines = createStepLines(step, stepNumber)
    typeLines(stepLines)

    // The user continues with a tap on the last line, which is either a question or a reply.
    const lastLine = stepLines[stepLines.length - 1]
    activeLine.value = {
      line: lastLine,
      onTap(answerIndex) {
        if (lastLine.kind !== 'question') return showResponse(lastLine, respondToStatement(step))
        chosenAnswers.set(lastLine, answerIndex)
        return showResponse(lastLine, respondToAnswer(lastLine.answers[answerIndex]))
      },
    }
  }

  /** Shows what the lesson says after a tap. Then the next step follows, either at once or after a tap on "下一步". */
  async function showResponse(tappedLine: ChatLine, { lines: responseLines, waitsForTap }: LessonResponse) {
    if (waitsForTap) {
      const nextReply = createNextReply()
      typeLines([...responseLines, nextReply])
      activeLine.value = { line: nextReply, onTap: showNextStep }
      return
    }
    typeLines(responseLines)
    // The tapped line stays active until the next step has loaded. If that fails, another tap only repeats the request,
    // not the response.
    activeLine.value = { line: tappedLine, onTap: showNextStep }
    await showNextStep()
  }

  async function showNextStep() {
    const isLastStep = currentStepNumber >= (intro.processCount ?? 0)
    if (isLastStep) finishLesson()
    else await showStep(currentStepNumber + 1)
  }

  /** Ends the chat, and asks the user to share the lesson. */
  function finishLesson() {
    activeLine.value = undefined
    typeLines([...createTextLines(`你是否愿意把${intro.title ?? ''}分享帮助更多人`), { kind: 'closing' }])
    // If this report fails, the user needn't know.
    void undefinedOnError(addCompleteInteractLearning({ learnId: id }))
  }

  /** Ignores further taps until the lesson has responded to the first one. */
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
    // This needs no answer: a question has already been answered when the request for the next step fails.
    if (activeLine.value) void tapLine(activeLine.value.line)
  }

  return {
    lines,
    chosenAnswers,
    errorMessage,
    isTyping: computed(() => tapLine.isRunning.value || isTyping.value),
    isActive: (line: ChatLine) => activeLine.value?.line === line,
    tapLine,
    retry,
  }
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
