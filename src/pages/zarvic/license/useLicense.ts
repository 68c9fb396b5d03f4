import { ref, shallowReactive } from 'vue'
import { getZarvicLicense } from '@/features/programme/license'
import { backFromZarvic } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { idOf } from '@/features/programme/values'
import { useAction } from '@/habits'
import { onReturn, type Query } from '@/navigation'
import { saveToAlbum } from '@/platform/album'
import { toast } from '@/platform/feedback'
import { shareTo, type ShareTarget } from '@/platform/share'
import { previewImg } from '@/services/phone'
import type { ShareSheet } from '@/services/share'
import { useLicensePicture } from './useLicensePicture'

const NAME = 'Zarvic驾照'
const TARGETS: ShareTarget[] = ['chat', 'moments', 'wecom']
const LATER = '请稍后重新加载'

export function useLicense(query: Query) {
  const page = useProgrammePage({
    scope: idOf(query.activityId) || null,
    load: getZarvicLicense,
    entry: { title: '驾照入口无效' },
    expired: { title: '请登录后查看驾照', description: LATER },
    forbidden: { title: '无法查看此期次驾照', description: '请从本人所属的家庭教育Zarvic期次进入' },
    error: { title: '暂时无法获取驾照状态', description: LATER },
    leave: backFromZarvic,
    onReturn: 'refresh',
  })
  const { image, file, generating, error } = useLicensePicture(() => page.data.value)
  const doing = ref<'saving' | 'sharing'>()
  // Whoever stays in the other app for a while comes back without an answer.
  onReturn(() => doing.value === 'sharing' && (doing.value = undefined))

  /** Runs one action at a time, and only on a licence that is still issued with the same certificate. */
  const checked = useAction(async (action: () => unknown) => {
    if (doing.value || !image.value) return
    const shown = page.data.value?.certificateId
    error.value = ''
    const fresh = await page.readAgain().catch(() => void (error.value = '暂时无法确认驾照状态，请重试'))
    if (fresh?.certificateId === shown) void action()
  })

  async function save() {
    doing.value = 'saving'
    let words = '驾照图片下载失败，请重试'
    try {
      const path = await file()
      words = '未能保存，请确认相册权限后重试'
      await saveToAlbum(path, NAME)
      toast('保存成功')
    } catch {
      error.value = words
    }
    doing.value = undefined
  }

  async function send(target: ShareTarget) {
    doing.value = 'sharing'
    try {
      await shareTo(target, { picture: target === 'wecom' ? await file() : image.value, name: NAME })
    } catch {
      error.value = '分享未完成，可重试或保存后发送'
    }
    if (doing.value === 'sharing') doing.value = undefined
  }

  const sheet: ShareSheet = shallowReactive({
    shown: false,
    tiles: TARGETS,
    close: () => void (sheet.shown = false),
    async choose(tile) {
      const target = TARGETS.find((one) => one === tile)
      if (target) await checked(() => send(target))
      sheet.close()
    },
  })

  return {
    ...page,
    image,
    generating,
    error,
    doing,
    sheet,
    preview: () => checked(() => previewImg([image.value])),
    save: () => checked(save),
    share: () => checked(() => (sheet.shown = true)),
  }
}
