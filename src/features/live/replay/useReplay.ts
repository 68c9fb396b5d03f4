import { RequestError } from '@/apis/http'
import { getLiveRecordPlaybackUrl } from '@/apis/meeting'
import { practiceLiveSaveStudyTime } from '@/apis/practice'
import { clock } from '@/components/player/clock'
import { useRecord } from '@/habits'
import { onHide, onShow, onUnload, usePage } from '@/navigation'
import { actionSheet, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { isAndroid } from '@/platform/system'
import { loadRecorder } from '../diagnostics'
import { createPlayback } from './playback'
import { createReplayState, playsCopy, type Player, type Replay } from './state'
import { studyRecordOf } from './studyTime'
import { resolveInitialPlaybackUrl } from './values'

const SPEEDS = [0.5, 0.8, 1, 1.25, 1.5, 2]
const SPEED_KEY = 'video_playback_rate'
const NOT_LOADED = '视频加载失败'

/** The recording that the page's query names: its address, its speed, and the report of how far the member came. */
export function useReplay(player: () => Player | undefined) {
  const { query } = usePage()
  const { recordFileId = '' } = query
  const state = createReplayState()
  const replay: Replay = { state, player, android: isAndroid(), renew }

  async function renew() {
    const { tencentUrl, ossUrl = '' } = (await getLiveRecordPlaybackUrl(recordFileId).catch(() => null)) ?? {}
    const address = (playsCopy(state) ? ossUrl : tencentUrl)?.trim()
    if (address) Object.assign(state, { playbackUrl: address, ossUrl })
  }

  function report() {
    const record = studyRecordOf(query, state)
    if (record) practiceLiveSaveStudyTime(record).catch((error) => console.warn(error))
  }

  const playback = createPlayback(replay, report)
  onShow(playback.show)
  onHide(playback.hide)
  onUnload(() => {
    playback.unload()
    report()
  })

  function setSpeed(rate: unknown) {
    state.currentSpeed = SPEEDS.find((one) => one === rate) ?? 1
    replay.recorder?.rateChanged(state.currentSpeed)
    player()?.setRate(state.currentSpeed)
  }

  async function changeSpeed() {
    const rate = SPEEDS[await actionSheet(SPEEDS.map((one) => `${one}x`))]
    if (!rate) return
    setSpeed(rate)
    storage.set(SPEED_KEY, rate)
    toast(`倍速已切换至 ${rate}x`, 1000)
  }

  async function open() {
    const answer = (await getLiveRecordPlaybackUrl(recordFileId)) ?? {}
    const address = resolveInitialPlaybackUrl(answer)
    if (!address) throw new RequestError(NOT_LOADED, { message: 'empty playback url' })
    state.ossUrl = answer.ossUrl ?? ''
    state.playbackUrl = address
    replay.recorder?.open(playsCopy(state), state.ossUrl !== '', address)
    return address
  }

  const recording = useRecord(async () => {
    const createRecorder = await loadRecorder()
    if (!state.unloaded) replay.recorder ??= createRecorder?.(recordFileId)
    setSpeed(storage.get(SPEED_KEY))
    return open().catch((error) => {
      replay.recorder?.initError(error)
      if (!(error instanceof RequestError)) toast('页面加载失败')
      else if (!error.handled && !state.unloaded) toast(NOT_LOADED, 2000)
      throw error
    })
  })

  /** To a paragraph of the transcript. */
  function jumpToTime(ms: number) {
    replay.recorder?.seekRequested(ms / 1000)
    playback.seek(ms / 1000)
    player()?.play()
    toast(`已跳转到${clock(ms / 1000)}`, 1000)
  }

  return { state, playback, recording, renew, changeSpeed, jumpToTime }
}
