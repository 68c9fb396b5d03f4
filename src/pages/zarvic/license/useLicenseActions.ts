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
   * Asks the server whether the student may use the picture now. Also resolves with `false`, or with `undefined`, while
   * another action or check is running. Only after `true` may the action go on.
   */
  const canUsePicture = useAction(async () => {
    if (runningAction.value || !pictureUrl.value) return false
    errorMessage.value = ''
    try {
      const isValid = await isStillValid()
      // If the server has corrected a text on the license, the app is drawing a new picture now.
      return isValid && pictureUrl.value !== ''
    } catch {
      errorMessage.value = '暂时无法确认驾照状态，请重试'
      return false
    }
  })

  async function previewPicture() {
    if (await canUsePicture()) await previewImg([pictureUrl.value])
  }

  async function savePicture() {
    if (!(await canUsePicture())) return
    runningAction.value = 'saving'
    let failureMessage = '驾照图片下载失败，请重试'
    try {
      const path = await getPicturePath()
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
      // WeCom only accepts files.
      const sharedPicture = target === 'wecom' ? await getPicturePath() : pictureUrl.value
      await shareTo(target, { pictureUrl: sharedPicture, filename: LICENSE_NAME })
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
      // `tile` can be any tile that a share sheet knows. The result is `undefined` if it isn't one of this sheet.
      const target = SHARE_TARGETS.find((shareTarget) => shareTarget === tile)
      const canShare = target !== undefined && (await canUsePicture())
      shareSheet.close()
      if (canShare) await sharePicture(target)
    },
  })
  async function openShareSheet() {
    if (await canUsePicture()) shareSheet.shown = true
  }

  return { runningAction, previewPicture, savePicture, shareSheet, openShareSheet }
}
