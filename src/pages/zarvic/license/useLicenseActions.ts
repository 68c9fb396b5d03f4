import { ref, shallowReactive } from 'vue'
import { useAction } from '@/composables'
import { onReturn } from '@/navigation'
import { saveToAlbum } from '@/platform/album'
import { toast } from '@/platform/feedback'
import { shareTo, type ShareTarget } from '@/platform/share'
import { previewImg } from '@/services/imagePreview'
import type { ShareSheet } from '@/services/share'
import type { LicensePicture } from './useLicensePicture'

const LICENSE_NAME = 'Zarvic驾照'
const SHARE_TARGETS: ShareTarget[] = ['chat', 'moments', 'wecom']

/**
 * What the student can do with the picture of the license: view, save or share it. Before each action, `isStillValid`
 * asks the server whether the student still has this license. If an action fails, the reason is in the `errorMessage`
 * of the picture.
 */
export function useLicenseActions(
  { pictureUrl, getPicturePath, errorMessage }: LicensePicture,
  isStillValid: () => Promise<boolean>,
) {
  const runningAction = ref<'saving' | 'sharing'>()
  onReturn(() => {
    // Some apps never report back after the student has shared the picture with them, so `shareTo` may never settle.
    if (runningAction.value === 'sharing') runningAction.value = undefined
  })

  /**
   * Asks the server whether the student still has the license. Resolves with `true` only if the action may go on.
   * Otherwise, the page shows the reason, unless another action is still running.
   */
  const confirmLicense = useAction(async () => {
    if (runningAction.value || !pictureUrl.value) return false
    errorMessage.value = ''
    try {
      const isValid = await isStillValid()
      // If a text on the license has changed, there is no picture until the app has drawn it again.
      const hasPicture = pictureUrl.value !== ''
      return isValid && hasPicture
    } catch {
      errorMessage.value = '暂时无法确认驾照状态，请重试'
      return false
    }
  })

  async function previewPicture() {
    if (await confirmLicense()) await previewImg([pictureUrl.value])
  }

  async function savePicture() {
    if (!(await confirmLicense())) return
    runningAction.value = 'saving'
    const path = await getPicturePath().catch(() => undefined)
    if (path === undefined) errorMessage.value = '驾照图片下载失败，请重试'
    else await saveFile(path)
    runningAction.value = undefined
  }

  async function saveFile(path: string) {
    try {
      await saveToAlbum(path, LICENSE_NAME)
      toast('保存成功')
    } catch {
      errorMessage.value = '未能保存，请确认相册权限后重试'
    }
  }

  /** Shares the picture with an app. Call this only after `confirmLicense`. */
  async function sharePicture(target: ShareTarget) {
    runningAction.value = 'sharing'
    try {
      // WeCom only accepts files.
      const urlOrPath = target === 'wecom' ? await getPicturePath() : pictureUrl.value
      await shareTo(target, { pictureUrl: urlOrPath, filename: LICENSE_NAME })
    } catch {
      errorMessage.value = '分享未完成，可重试或保存后发送'
    }
    // The student may have returned earlier, and already be saving the picture.
    if (runningAction.value === 'sharing') runningAction.value = undefined
  }

  const shareSheet: ShareSheet = shallowReactive({
    shown: false,
    tiles: SHARE_TARGETS,
    close() {
      shareSheet.shown = false
    },
    async choose(tile) {
      const target = tile as ShareTarget // This sheet has no other tiles.
      const canShare = await confirmLicense()
      shareSheet.close()
      if (canShare) await sharePicture(target)
    },
  })
  async function openShareSheet() {
    if (await confirmLicense()) shareSheet.shown = true
  }

  return { runningAction, previewPicture, savePicture, shareSheet, openShareSheet }
}
