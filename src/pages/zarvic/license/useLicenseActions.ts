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
 * asks the server whether the student still has this license.
 */
export function useLicenseActions(
  { pictureUrl, getFile, errorMessage }: LicensePicture,
  isStillValid: () => Promise<boolean>,
) {
  const runningAction = ref<'saving' | 'sharing'>()
  onReturn(() => {
    // If the student has stayed in the other app for a while, this app never learns whether the picture was shared.
    if (runningAction.value === 'sharing') runningAction.value = undefined
  })

  /**
   * Resolves with true if the student may use the picture now. Otherwise the action has to end. Resolves with
   * `undefined` while another check is running.
   */
  const checkLicense = useAction(async () => {
    if (runningAction.value || !pictureUrl.value) return false
    errorMessage.value = ''
    try {
      return await isStillValid()
    } catch {
      errorMessage.value = '暂时无法确认驾照状态，请重试'
      return false
    }
  })

  async function previewPicture() {
    if (await checkLicense()) await previewImg([pictureUrl.value])
  }

  async function savePicture() {
    if (!(await checkLicense())) return
    runningAction.value = 'saving'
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
      await shareTo(target, { pictureUrl: sharedPicture, filename: LICENSE_NAME })
    } catch {
      errorMessage.value = '分享未完成，可重试或保存后发送'
    }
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
      const canShare = target !== undefined && (await checkLicense())
      shareSheet.close()
      if (canShare) await sharePicture(target)
    },
  })
  async function openShareSheet() {
    if (await checkLicense()) shareSheet.shown = true
  }

  return { runningAction, previewPicture, savePicture, shareSheet, openShareSheet }
}
