/** How a lesson gets finished: heard long enough, watched to its end, or read to its end. */
export type LessonKind = 'listening' | 'video' | 'reading'

const WORDS: Record<
  LessonKind,
  Record<'progress' | 'button' | 'hint', [before: string, reached: string]> & { retry: string }
> = {
  listening: {
    progress: ['完整收听后再完成本节', '本节已完整收听'],
    button: ['完成本节学习', '完成本节学习'],
    hint: ['请完整收听本节课程后再提交完成', '收听已完成，可同步学习记录'],
    retry: '重试同步学习进度',
  },
  video: {
    progress: ['完整播放后自动记录完成', '播放已完成，正在同步进度'],
    button: ['播放结束后自动完成', '播放结束后自动完成'],
    hint: ['请保持页面开启，播放结束后会自动保存学习记录', '播放结束后只需重试同步进度'],
    retry: '重试同步学习进度',
  },
  reading: {
    progress: ['阅读到内容末尾后完成本节', '已阅读到本节末尾'],
    button: ['阅读到末尾后可完成', '完成本节学习'],
    hint: ['向下阅读完整内容后，按钮会自动可用', '确认后将记录本节学习进度'],
    retry: '重试完成本节',
  },
}

export const FINISHED = { progress: '本节已完成', button: '本节已完成', hint: '' }

/** `reached`: the student's part is done. `retry`: and saving that has failed. */
export function hintsOf(kind: LessonKind, reached: boolean, retry: boolean) {
  const words = WORDS[kind]
  const at = Number(reached)
  return { progress: words.progress[at], button: retry ? words.retry : words.button[at], hint: words.hint[at] }
}
