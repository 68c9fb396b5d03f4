import { ref, type Ref } from 'vue'
import { pickPhoto } from '@/components/form/media/picked'
import { config } from '@/config'
import { useAction, whileShown } from '@/habits'
import { back, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { scanPicture, scanWithCamera, type CameraTrouble } from '@/platform/scanner'
import { requestPermissions } from '@/store/permissions'
import { wait } from '@/utils/wait'
import { openScanned, routeOfCode } from './codes'

const REFUSAL_MS = 2000

/** The camera runs while the page shows, unless it is in trouble, a code is being followed or the album is open. */
export function useScanner(screen: Readonly<Ref<HTMLVideoElement | null>>) {
  const { view } = usePage()
  const trouble = ref<CameraTrouble>()
  const picking = ref(false)

  const follow = useAction(async (text: string = '') => {
    if (view.gone) return
    const route = routeOfCode(text, config.url)
    if (route) return openScanned(route)
    const { ok: left } = await back()
    toast('非Velmora二维码，系统无法识别', REFUSAL_MS)
    // With no page to go back to, the camera looks again once the words are read.
    if (!left) await wait(REFUSAL_MS)
  })

  // Only the question is locked: some pickers never answer when they are left without a choice.
  const mayPick = useAction(async () => (await requestPermissions('READ_EXTERNAL_STORAGE')) === 1)
  async function fromAlbum() {
    if (!(await mayPick())) return
    picking.value = true
    try {
      const file = await pickPhoto('album')
      if (file) await follow(await scanPicture(file.path))
    } catch {
      toast('图片读取失败，请重试')
    } finally {
      picking.value = false
    }
  }
  /** Whoever touches the page has left the album. */
  const touched = () => (picking.value = false)

  whileShown(
    () =>
      scanWithCamera(screen.value!, {
        read: follow,
        failed(why) {
          trouble.value = why
        },
      }),
    () => Boolean(screen.value) && !trouble.value && !picking.value && !follow.running.value,
  )

  return { trouble, fromAlbum, touched }
}
