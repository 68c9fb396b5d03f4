/** The texts around a lesson, which say how far the student is and what completes the lesson. */

/** How a lesson is completed: by listening long enough, by watching its video to the end, or by reading to the end. */
export type LessonKind = 'listening' | 'video' | 'reading'

interface LessonTexts {
  /** At the top of the lesson. */
  progress: string
  button: string
  /** Below the button. */
  hint: string
}

interface LessonKindTexts {
  /** The texts while the student still has to listen, watch or read. */
  studying: LessonTexts
  /** The texts after that, until the server has saved the lesson as completed. */
  finished: LessonTexts
  /** The text of the button after an error. */
  retryButton: string
}

const TEXTS: Record<LessonKind, LessonKindTexts> = {
  listening: {
    studying: {
      progress: '完整收听后再完成本节',
      button: '完成本节学习',
      hint: '请完整收听本节课程后再提交完成',
    },
    finished: { progress: '本节已完整收听', button: '完成本节学习', hint: '收听已完成，可同步学习记录' },
    retryButton: '重试同步学习进度',
  },
  video: {
    studying: {
      progress: '完整播放后自动记录完成',
      button: '播放结束后自动完成',
      hint: '请保持页面开启，播放结束后会自动保存学习记录',
    },
    finished: {
      progress: '播放已完成，正在同步进度',
      button: '播放结束后自动完成',
      hint: '播放结束后只需重试同步进度',
    },
    retryButton: '重试同步学习进度',
  },
  reading: {
    studying: {
      progress: '阅读到内容末尾后完成本节',
      button: '阅读到末尾后可完成',
      hint: '向下阅读完整内容后，按钮会自动可用',
    },
    finished: { progress: '已阅读到本节末尾', button: '完成本节学习', hint: '确认后将记录本节学习进度' },
    retryButton: '重试完成本节',
  },
}

/** Shown once the server has saved the lesson as completed, whatever its kind is. */
export const COMPLETED_TEXTS: LessonTexts = { progress: '本节已完成', button: '本节已完成', hint: '' }

/** How far the student is with a lesson that isn't saved as completed yet. */
export interface LessonProgress {
  /** Whether the student has listened, watched or read enough, so that the lesson can be saved. */
  isFinished: boolean
  /** Whether saving has failed, so that the button below the lesson tries it again. */
  canRetry: boolean
}

export function getLessonTexts(kind: LessonKind, { isFinished, canRetry }: LessonProgress): LessonTexts {
  const { studying, finished, retryButton } = TEXTS[kind]
  const texts = isFinished ? finished : studying
  return canRetry ? { ...texts, button: retryButton } : texts
}
