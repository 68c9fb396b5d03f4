/*
 * Lets the student view, save and share the picture of their licence. `useProgrammePage` supplies
 * the data, and `useLicensePicture` derives the picture from it. Previewing, saving, opening the
 * share sheet and choosing a target there first go through `runIfValid`, which fetches the licence
 * anew and compares certificate IDs. `runningAction` then blocks further actions during a save or
 * a share, and failures end up in the shared `errorMessage`.
 */
import { ref, shallowReactive } from 'vue'
import { getZarvicLicense } from '@/features/programme/license'
import { backFromZarvic } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { parseId } from '@/features/programme/values'
import { useAction } from '@/composables'
import { onReturn, type Query } from '@/navigation'
import { saveToAlbum } from '@/platform/album'
import { toast } from '@/platform/feedback'
import { shareTo, type ShareTarget } from '@/platform/share'
import { previewImg } from '@/services/imagePreview'
import type { ShareSheet } from '@/services/share'
import { useLicensePicture } from './useLicensePicture'

const LICENSE_NAME = 'Zarvic驾照'
const SHARE_TARGETS: ShareTarget[] = ['chat', 'moments', 'wecom']
const RELOAD_LATER = '请稍后重新加载'

/** The student's licence, and what they can do with its picture. */
export function useLicense(query: Query) {
  const page = useProgrammePage({
    scope: parseId(query.activityId) || null,
    load: getZarvicLicense,
    invalidEntry: { title: '驾照入口无效' },
    loginExpired: { title: '请登录后查看驾照', description: RELOAD_LATER },
    forbidden: { title: '无法查看此期次驾照', description: '请从本人所属的家庭教育Zarvic期次进入' },
    failed: { title: '暂时无法获取驾照状态', description: RELOAD_LATER },
    leavePage: backFromZarvic,
    reloadOnReturn: true,
  })
  const { pictureUrl, getFile, isGenerating, errorMessage } = useLicensePicture(() => page.data.value)
  const runningAction = ref<'saving' | 'sharing'>()
  onReturn(() => {
    // If the user has stayed in the other app for a while, it doesn't report a result.
    if (runningAction.value === 'sharing') runningAction.value = undefined
  })

  /** Runs `action` if the server still confirms the licence that is shown. Only one action runs at a time. */
  const runIfValid = useAction(async (action: () => unknown) => {
    if (runningAction.value || !pictureUrl.value) return
    // Read before the request, so that the comparison is with the licence that was shown when the
    // student chose the action.
    const shownCertificateId = page.data.value?.certificateId
    errorMessage.value = ''
    try {
      const license = await page.getFreshData()
      // The action isn't awaited, so `runIfValid` finishes once it has started; from then on,
      // `runningAction` keeps others out during a save or a share. If the certificate differs, the
      // action is dropped and no error is set here.
      if (license?.certificateId === shownCertificateId) void action()
    } catch {
      errorMessage.value = '暂时无法确认驾照状态，请重试'
    }
  })

  async function savePicture() {
    runningAction.value = 'saving'
    // Changes with the step, so that the `catch` reports the one that failed: first getting the
    // file, then saving it to the album.
    let failureMessage = '驾照图片下载失败，请重试'
    try {
      const path = await getFile()
      failureMessage = '未能保存，请确认相册权限后重试'
      await saveToAlbum(path, LICENSE_NAME)
      toast('保存成功')
    } catch {
      errorMessage.value = failureMessage
    }
    runningAction.value = undefined
  }

  async function sharePicture(target: ShareTarget) {
    runningAction.value = 'sharing'
    try {
      const sharedPicture = target === 'wecom' ? await getFile() : pictureUrl.value
      await shareTo(target, { picture: sharedPicture, name: LICENSE_NAME })
    } catch {
      errorMessage.value = '分享未完成，可重试或保存后发送'
    }
    // `onReturn` may have cleared this already, and a save may have started since, so a state
    // other than `sharing` is left alone.
    if (runningAction.value === 'sharing') runningAction.value = undefined
  }

  const shareSheet: ShareSheet = shallowReactive({
    shown: false,
    tiles: SHARE_TARGETS,
    close() {
      shareSheet.shown = false
    },
    async choose(tile) {
      const target = SHARE_TARGETS.find((shareTarget) => shareTarget === tile)
      // Resolves once sharing has started, not when it ends, so the sheet closes while the share
      // goes on.
      if (target) await runIfValid(() => sharePicture(target))
      shareSheet.close()
    },
  })

  return {
    ...page,
    pictureUrl,
    isGenerating,
    errorMessage,
    runningAction,
    shareSheet,
    preview: () => runIfValid(() => previewImg([pictureUrl.value])),
    save: () => runIfValid(savePicture),
    openShareSheet: () =>
      runIfValid(() => {
        shareSheet.shown = true
      }),
  }
}
