import { shallowReactive } from 'vue'
import { aboutus } from '@/apis/account'
import { isRejection, isResponseLost, requireData } from '@/apis/http'
import { useRequest } from '@/composables'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openLoginOnError } from '@/store/gate'
import { SETTING_TOGGLES, type SettingToggle } from './switches'

/**
 * The user's settings. A switch shows the user's latest change until the server has responded to it. After that, it shows
 * what the server has stored.
 */
export function useSettings() {
  const storedValues = shallowReactive(new Map<SettingToggle, boolean>())
  const pendingChanges = shallowReactive(new Map<SettingToggle, { isOn: boolean }>())

  // One request after the other: so the changes reach the server in order, and no older response replaces a newer value.
  let latestRequest: Promise<unknown> = Promise.resolve()
  function sendInOrder<T>(send: () => Promise<T>): Promise<T> {
    const request = latestRequest.then(send)
    latestRequest = request.catch(() => undefined)
    return request
  }

  const settings = useRequest(() =>
    sendInOrder(async () => {
      const response = requireData(await aboutus())
      for (const toggle of SETTING_TOGGLES) storedValues.set(toggle, toggle.readValue(response))
      return response
    }),
  )
  onReturn(settings.reload)

  async function changeSetting(toggle: SettingToggle, isOn: boolean) {
    const startedAt = Date.now()
    const change = { isOn }
    const successMessage = isOn ? '已开启' : '已关闭'
    pendingChanges.set(toggle, change)
    try {
      const response = await sendInOrder(() => toggle.sendValue(isOn))
      storedValues.set(toggle, isOn)
      if (response) toast(successMessage)
    } catch (error) {
      if (isRejection(error)) toast('更改设置失败')
      openLoginOnError(error, startedAt)
      const reload = settings.reload()
      if (!isResponseLost(error)) return
      await reload
      if (settings.error.value) toast('网络异常，暂时不知道是否修改成功，请稍后再试')
      else if (storedValues.get(toggle) === isOn) toast(successMessage)
      else toast('网络异常，还没有修改成功，请再试一次')
    } finally {
      const isLatestChange = pendingChanges.get(toggle) === change
      if (isLatestChange) pendingChanges.delete(toggle)
    }
  }

  const isOn = (toggle: SettingToggle) => pendingChanges.get(toggle)?.isOn ?? storedValues.get(toggle) ?? false

  return { settings, changeSetting, isOn }
}
