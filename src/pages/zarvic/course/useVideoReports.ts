import { ref, type Ref } from 'vue'
import type { AttemptStore } from '@/services/attempts'

interface VideoReportOptions {
  /** Contains an entry from the end of the video until the lesson is saved. */
  watchedVideoStore: AttemptStore<unknown, unknown>
  /** Whether the server has saved the lesson as completed. */
  isCompleted: Readonly<Ref<boolean>>
  /** Saves the lesson as completed. If that fails, the page shows `failureMessage`. */
  save(failureMessage: string): unknown
}

/**
 * `VideoTopic` reports to the server that the student has watched a video. This handles the result of the report, and
 * then saves the lesson.
 */
export function useVideoReports({ watchedVideoStore, isCompleted, save }: VideoReportOptions) {
  /**
   * Whether the report has to be sent again: the student has watched the video on an earlier visit, but the server may
   * not have saved the lesson.
   */
  const mustReportOnLoad = !isCompleted.value && watchedVideoStore.get() !== undefined

  /** Whether the student has watched the video, and the app has tried to report it. */
  const hasWatched = ref(false)
  /** Set if the report has failed. */
  const errorMessage = ref('')
  let sendReportAgain = async () => {}

  /** Runs when the video has ended. The report follows. */
  function onEnded() {
    // Only the existence of this entry matters, but every entry of such a store has a content and a time.
    if (!isCompleted.value) watchedVideoStore.set({ content: 'watched', sentAt: Date.now() })
  }

  /** Runs when the server knows that the student has watched the video. */
  function onReported() {
    hasWatched.value = true
    errorMessage.value = ''
    void save('播放已完成，学习进度暂未同步，请点击重试。')
  }

  function onReportFailed(sendAgain: () => Promise<void>) {
    if (isCompleted.value) return
    hasWatched.value = true
    errorMessage.value = '播放已完成，播放记录暂未保存，请点击重试。'
    sendReportAgain = sendAgain
  }

  /** Sends the report again. Then `onReported` or `onReportFailed` runs. */
  async function retryReport() {
    errorMessage.value = ''
    await sendReportAgain()
  }

  return { mustReportOnLoad, hasWatched, errorMessage, onEnded, onReported, onReportFailed, retryReport }
}
export type VideoReports = ReturnType<typeof useVideoReports>
