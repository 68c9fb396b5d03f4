import { isHandledByApp, RequestError } from '@/apis/http'
import { getLiveRecordPlaybackUrl, practiceLiveSaveStudyTime } from '@/apis/live'
import { formatPlayTime } from '@/components/player/formatPlayTime'
import { useRequest } from '@/composables'
import { onHide, onShow, onUnload, usePage } from '@/navigation'
import { showActionSheet, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { isAndroid } from '@/platform/system'
import { loadRecorder } from '../diagnostics'
import { createPlayback } from './playback'
import { isPlayingOssCopy, resolveInitialPlaybackUrl } from './playbackUrls'
import { createReplayState, type Player, type Replay } from './state'
import { buildStudyRecord } from './studyTime'

const SPEEDS = [0.5, 0.8, 1, 1.25, 1.5, 2]
const SPEED_KEY = 'video_playback_rate'
const LOAD_ERROR = '视频加载失败'

/** Loads the recording whose id is in the page's query, and reports to the server how far the user has watched it. */
export function useReplay(getPlayer: () => Player | undefined) {
  const { query } = usePage()
  const { recordFileId = '' } = query
  const state = createReplayState()
  const replay: Replay = { state, getPlayer, isAndroid: isAndroid(), refreshUrls }

  const playback = createPlayback(replay, reportStudyTime)
  onShow(playback.onPageShow)
  onHide(playback.onPageHide)
  onUnload(() => {
    playback.onPageClose()
    reportStudyTime()
  })

  const urlRequest = useRequest(async () => {
    await startRecorder()
    setSpeed(storage.get(SPEED_KEY))
    try {
      return await loadUrls()
    } catch (error) {
      reportLoadError(error)
      throw error
    }
  })

  /** Starts the diagnostics if they are on. Does nothing if they have started already, because this is a retry. */
  async function startRecorder() {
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
    const isRequestError = error instanceof RequestError
    if (!isRequestError) toast('页面加载失败')
    else if (!isHandledByApp(error) && !state.isPageClosed) toast(LOAD_ERROR, 2000)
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

  /** Sets the speed to 1 if `speed` isn't one of `SPEEDS`, for example because the user has never chosen one. */
  function setSpeed(speed: unknown) {
    state.currentSpeed = SPEEDS.find((knownSpeed) => knownSpeed === speed) ?? 1
    replay.recorder?.rateChanged(state.currentSpeed)
    getPlayer()?.setRate(state.currentSpeed)
  }

  async function changeSpeed() {
    const index = await showActionSheet(SPEEDS.map((speed) => `${speed}x`))
    const speed = SPEEDS[index]
    if (!speed) return // The user has closed the menu.
    setSpeed(speed)
    storage.set(SPEED_KEY, speed)
    toast(`倍速已切换至 ${speed}x`, 1000)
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
  // The diagnostics recognize the error by this message. Users don't see it: they see `LOAD_ERROR`.
  error.message = 'empty playback url'
  return error
}
