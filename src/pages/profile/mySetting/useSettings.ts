import { shallowReactive } from 'vue'
import { aboutus } from '@/apis/account'
import { isRefusal, isUnanswered, required } from '@/apis/http'
import { useRecord } from '@/habits'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openLoginAfter } from '@/store/gate'
import { SWITCHES, type SettingToggle } from './switches'

/** The member's settings. A switch shows its last tap until the server has answered it, and else what the server holds. */
export function useSettings() {
  const held = shallowReactive(new Map<SettingToggle, boolean>())
  const lastTaps = shallowReactive(new Map<SettingToggle, { on: boolean }>())

  // Taps and loads take turns, so the server hears them in order and no older answer undoes a tap.
  let queue: Promise<unknown> = Promise.resolve()
  function inTurn<T>(call: () => Promise<T>): Promise<T> {
    const answer = queue.then(call)
    queue = answer.catch(() => undefined)
    return answer
  }

  const settings = useRecord(() =>
    inTurn(async () => {
      const read = required(await aboutus())
      for (const row of SWITCHES) held.set(row, row.isOn(read))
      return read
    }),
  )
  onReturn(settings.reload)

  async function turn(row: SettingToggle, on: boolean) {
    const since = Date.now()
    const tap = { on }
    const done = on ? '已开启' : '已关闭'
    lastTaps.set(row, tap)
    try {
      const answer = await inTurn(() => row.send(on))
      held.set(row, on)
      if (answer) toast(done)
    } catch (error) {
      if (isRefusal(error)) toast('更改设置失败')
      openLoginAfter(error, since)
      const read = settings.reload()
      if (!isUnanswered(error)) return
      await read
      if (settings.failure.value) toast('网络异常，暂时不知道是否修改成功，请稍后再试')
      else toast(held.get(row) === on ? done : '网络异常，还没有修改成功，请再试一次')
    } finally {
      if (lastTaps.get(row) === tap) lastTaps.delete(row)
    }
  }

  return { settings, turn, isOn: (row: SettingToggle) => lastTaps.get(row)?.on ?? held.get(row) ?? false }
}
