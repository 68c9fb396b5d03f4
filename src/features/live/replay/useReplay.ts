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
import { createReplayState, isPlayingOssCopy, type Player, type Replay } from './state'
import { buildStudyRecord } from './studyTime'
import { resolveInitialPlaybackUrl } from './values'

const SPEEDS = [0.5, 0.8, 1, 1.25, 1.5, 2]
const SPEED_KEY = 'video_playback_rate'
const LOAD_ERROR = '视频加载失败'

/** Loads the recording that the page's query names, and reports to the server how far the user has watched it. */
export function useReplay(getPlayer: () => Player | undefined) {
  const { query } = usePage()
  const { recordFileId = '' } = query
  const state = createReplayState()
  const replay: Replay = { state, getPlayer, isAndroid: isAndroid(), refreshUrls }

  const playback = createPlayback(replay, reportStudyTime)
  onShow(playback.show)
  onHide(playback.hide)
  onUnload(() => {
    playback.unload()
    reportStudyTime()
  })

  const recording = useRequest(async () => {
    const createRecorder = await loadRecorder()
    if (!state.unloaded) replay.recorder ??= createRecorder?.(recordFileId)
    setSpeed(storage.get(SPEED_KEY))
    try {
      return await loadUrls()
    } catch (error) {
      replay.recorder?.initError(error)
      if (!(error instanceof RequestError)) toast('页面加载失败')
      else if (!isHandledByApp(error) && !state.unloaded) toast(LOAD_ERROR, 2000)
      throw error
    }
  })

  async function loadUrls() {
    const urls = (await getLiveRecordPlaybackUrl(recordFileId)) ?? {}
    const initialUrl = resolveInitialPlaybackUrl(urls)
    // The diagnostics recognize the error by this message. The user sees `LOAD_ERROR`.
    if (!initialUrl) throw Object.assign(new RequestError(LOAD_ERROR), { message: 'empty playback url' })
    state.ossUrl = urls.ossUrl ?? ''
    state.playbackUrl = initialUrl
    replay.recorder?.open(isPlayingOssCopy(state), state.ossUrl !== '', initialUrl)
    return initialUrl
  }

  /** Replaces the signed URLs, which expire, by new ones of the same video files. If that fails, the old URLs stay. */
  async function refreshUrls() {
    const urls = await getLiveRecordPlaybackUrl(recordFileId).catch(() => null)
    const { tencentUrl, ossUrl = '' } = urls ?? {}
    const playbackUrl = (isPlayingOssCopy(state) ? ossUrl : tencentUrl)?.trim()
    if (playbackUrl) Object.assign(state, { playbackUrl, ossUrl })
  }

  function reportStudyTime() {
    const record = buildStudyRecord(query, state)
    if (record) practiceLiveSaveStudyTime(record).catch((error) => console.warn(error))
  }

  /** Sets the speed to 1 if `speed` isn't one of `SPEEDS`. */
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

  return { state, playback, recording, refreshUrls, changeSpeed, jumpToTime }
}
