import { cameraDenied } from '@/platform/camera'
import { actionSheet } from '@/platform/feedback'
import type { MediaSource } from '@/platform/mediaPicker'
import { offerSettings, requestPermissions } from '@/store/permissions'

const GRANTED = 1
const REFUSED_ONCE = 0

async function mayUseCamera() {
  if ((await requestPermissions('CAMERA')) !== GRANTED) return false
  if (!(await cameraDenied())) return true
  void offerSettings('CAMERA')
  return false
}

async function mayUseAlbum(notice?: string) {
  const answer = await requestPermissions('READ_EXTERNAL_STORAGE')
  // After a refusal for good, the request itself has shown the way to the settings.
  if (answer === REFUSED_ONCE && notice) void offerSettings('READ_EXTERNAL_STORAGE', notice)
  return answer === GRANTED
}

/** Asks "camera or album?" and for the permission. Nothing, when the member or the phone says no. */
export async function askSource(albumNotice?: string): Promise<MediaSource | undefined> {
  const sources: MediaSource[] = ['camera', 'album']
  const source: MediaSource | undefined = sources[await actionSheet(['拍摄', '从相册选择'])]
  if (!source) return undefined
  const allowed = await (source === 'camera' ? mayUseCamera() : mayUseAlbum(albumNotice))
  return allowed ? source : undefined
}
