import { isHandledByApp, RequestError } from '@/apis/http'
import { getLiveRecordPlaybackUrl, practiceLiveSaveStudyTime } from '@/apis/live'
import { formatPlayTime } from '@/components/player/formatPlayTime'
import { useRequest } from '@/composables'
import { onHide, onShow, onUnload, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isAndroid } from '@/platform/system'
import { loadRecorder } from '../diagnostics'
import { createPlayback } from './playback'
import { isPlayingOssCopy, resolveInitialPlaybackUrl } from './playbackUrls'
import { createReplayState, type Player, type Replay } from './state'
import { buildStudyRecord } from './studyTime'
import { useReplaySpeed } from './useReplaySpeed'

const LOAD_ERROR = '视频加载失败'

/**
 * Loads the recording whose id is in the page's query, connects it with the player, and reports to the server how far
 * the user has watched it.
 */
export function useReplay(getPlayer: () => Player | undefined) {
  const { query } = usePage()
  const { recordFileId = '' } = query
  const state = createReplayState()
  const replay: Replay = { state, getPlayer, isAndroid: isAndroid(), refreshUrls }
  const { restoreSpeed, changeSpeed } = useReplaySpeed(replay)

  const playback = createPlayback(replay, reportStudyTime)
  onShow(playback.onPageShow)
  onHide(playback.onPageHide)
  onUnload(() => {
    playback.onPageClose()
    reportStudyTime()
  })

  const urlRequest = useRequest(async () => {
    await startRecorderIfNeeded()
    restoreSpeed() // After the recorder has started, because it records the speed as well.
    try {
      return await loadUrls()
    } catch (error) {
      reportLoadError(error)
      throw error
    }
  })

  /** Starts the diagnostics if they are on. When the user retries, they have already started. */
  async function startRecorderIfNeeded() {
    const createRecorder = await loadRecorder()
    if (state.isPageClosed || replay.recorder) return
    replay.recorder = createRecorder?.(recordFileId)
  }

  async function loadUrls() {
    const urls = (await getLiveRecordPlaybackUrl(recordFileId)) ?? {}
    const initialUrl = resolveInitialPlaybackUrl(urls)
    if (!initialUrl) throw createMissingUrlError()
    state.ossUrl = urls.ossUrl ?? ''
    state.playbackUrl = initialUrl
    replay.recorder?.open({ url: initialUrl, isOss: isPlayingOssCopy(state), hasOss: state.ossUrl !== '' })
    return initialUrl
  }

  function reportLoadError(error: unknown) {
    replay.recorder?.initError(error)
    if (state.isPageClosed || isHandledByApp(error)) return
    if (error instanceof RequestError) toast(LOAD_ERROR, 2000)
    else toast('页面加载失败')
  }

  /**
   * Replaces the signed URLs, which expire, with new ones for the same video files. If that fails, the old URLs stay.
   */
  async function refreshUrls() {
    const urls = await getLiveRecordPlaybackUrl(recordFileId).catch(() => undefined)
    const newUrl = isPlayingOssCopy(state) ? urls?.ossUrl : urls?.tencentUrl
    if (!newUrl?.trim()) return
    state.playbackUrl = newUrl.trim()
    state.ossUrl = urls?.ossUrl ?? ''
  }

  function reportStudyTime() {
    const record = buildStudyRecord(query, state)
    if (record) practiceLiveSaveStudyTime(record).catch((error) => console.warn(error))
  }

  /** Plays from the start of a paragraph of the transcript. */
  function jumpToTime(ms: number) {
    const seconds = ms / 1000
    replay.recorder?.seekRequested(seconds)
    playback.seek(seconds)
    getPlayer()?.play()
    toast(`已跳转到${formatPlayTime(seconds)}`, 1000)
  }

  return { state, playback, urlRequest, refreshUrls, changeSpeed, jumpToTime }
}

function createMissingUrlError(): RequestError {
  const error = new RequestError(LOAD_ERROR)
  // The diagnostics recognize the error by its `message`. Users see `LOAD_ERROR`, which `RequestError` keeps in `msg`.
  error.message = 'empty playback url'
  return error
}
