import { shallowReactive } from 'vue'
import { loadAccountSettings } from '@/apis/account'
import { isRejection, isResponseLost, requireData } from '@/apis/http'
import { useRequest } from '@/composables'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openLoginOnError } from '@/store/loginPage'
import { SETTING_TOGGLES, type SettingToggle } from './settingToggles'

/**
 * The user's settings. A switch shows the user's latest change until the server has responded to this change. After
 * that, the switch shows what the server has stored.
 */
export function useSettings() {
  const storedValues = shallowReactive(new Map<SettingToggle, boolean>())
  /**
   * The latest change of each setting, until the server has responded to it. Each change is a new object, so that two
   * changes to the same value can be told apart.
   */
  const pendingChanges = shallowReactive(new Map<SettingToggle, { isOn: boolean }>())
  const sendInOrder = createRequestQueue()

  const settingsRequest = useRequest(() =>
    sendInOrder(async () => {
      const response = requireData(await loadAccountSettings())
      for (const toggle of SETTING_TOGGLES) storedValues.set(toggle, toggle.readValue(response))
      return response
    }),
  )
  onReturn(settingsRequest.reload)

  const isOn = (toggle: SettingToggle) => pendingChanges.get(toggle)?.isOn ?? storedValues.get(toggle) ?? false

  async function changeSetting(toggle: SettingToggle, newValue: boolean) {
    const startedAt = Date.now()
    const change = { isOn: newValue }
    const isLatestChange = () => pendingChanges.get(toggle) === change
    pendingChanges.set(toggle, change)
    try {
      const confirmation = await sendInOrder(() => toggle.sendValue(newValue))
      storedValues.set(toggle, newValue)
      // A response without data doesn't confirm the change, so the user gets no message.
      if (confirmation) showSuccess(newValue)
    } catch (error) {
      if (isRejection(error)) toast('更改设置失败')
      openLoginOnError(error, startedAt)
      if (isResponseLost(error)) {
        // The server may have stored the change, so the switch keeps showing it until the settings have loaded.
        await settingsRequest.reload()
        // If the user has changed the setting again meanwhile, the settings only show the result of that change.
        if (isLatestChange()) showOutcome(toggle, newValue)
      } else {
        void settingsRequest.reload()
      }
    } finally {
      if (isLatestChange()) pendingChanges.delete(toggle)
    }
  }

  /**
   * Tells the user whether the server has stored the change. Call this after a lost response, once the settings have
   * been loaded again.
   */
  function showOutcome(toggle: SettingToggle, newValue: boolean) {
    if (settingsRequest.error.value) toast('网络异常，暂时不知道是否修改成功，请稍后再试')
    else if (storedValues.get(toggle) === newValue) showSuccess(newValue)
    else toast('网络异常，还没有修改成功，请再试一次')
  }

  return { settingsRequest, changeSetting, isOn }
}

const showSuccess = (newValue: boolean) => toast(newValue ? '已开启' : '已关闭')

/**
 * Returns a function that sends requests one at a time. This keeps the user's changes in order, and prevents an old
 * response from replacing a newer value.
 */
function createRequestQueue() {
  let latestRequest: Promise<unknown> = Promise.resolve()
  return <T>(send: () => Promise<T>): Promise<T> => {
    const request = latestRequest.then(send)
    latestRequest = request.catch(() => undefined)
    return request
  }
}
