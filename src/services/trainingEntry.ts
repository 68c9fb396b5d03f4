/**
 * Users come to a training through different parts of the home tab: a pop-up, a banner or a quick link. This part is
 * called the entry scene. The app stores it, and orders for trainings within the next ten days name it.
 */

import { storage } from '@/platform/storage'

const SCENES = ['popup', 'banner', 'quick_link'] as const
export type EntryScene = (typeof SCENES)[number]
const isScene = (value: unknown): value is EntryScene => SCENES.includes(value as EntryScene)

const ENTRY_KEY = 'vlmr_training_entry_scene_context'
const MAX_AGE_MS = 10 * 24 * 3600_000
interface Entry {
  scene: EntryScene
  touchedAt: number
}

const TRAINING_PAGES = [
  'pages/profile/landingTraining/LandingTraining',
  'pages/profile/aiShortVideoList/AIShortVideoList',
  'pages/profile/aiShortVideo/Detail',
]
/** Matches what may precede a page's path in a link: a web address, a slash, a "#". */
const LINK_PREFIX = /^(https?:\/\/[^/?#]+)?\/?(#\/?)?/

function isTrainingLink(link: unknown): boolean {
  if (typeof link !== 'string') return false
  const [path] = link.replace(LINK_PREFIX, '').split(/[?#]/)
  return TRAINING_PAGES.includes(path)
}

/** Stores the scene that a training page finds in its query. Other values than those of `SCENES` are ignored. */
export function captureTrainingEntryScene(scene: unknown, now = Date.now()) {
  if (isScene(scene)) storage.set(ENTRY_KEY, { scene, touchedAt: now } satisfies Entry)
}

/** A link, or an entry of the home tab. The server may send the entry's link in any of these fields. */
type Target = string | { url?: string; jumpUrl?: string; miniProgramPagePath?: string }

/** Call this when the user taps a link. If it leads to a training, the scene is stored, and the result is true. */
export function markTrainingEntrySceneForTarget(target: Target, scene: EntryScene, now = Date.now()): boolean {
  const links = typeof target === 'string' ? [target] : [target.url, target.jumpUrl, target.miniProgramPagePath]
  const leadsToTraining = links.some(isTrainingLink)
  if (leadsToTraining) captureTrainingEntryScene(scene, now)
  return leadsToTraining
}

/** Puts the scene into the query of a link to a training page, and returns other links as they are. */
export function appendTrainingEntryScene(link: string, scene: EntryScene): string {
  if (!isTrainingLink(link)) return link
  const existingScene = /([?&]entryScene=)[^&]*/
  if (existingScene.test(link)) return link.replace(existingScene, `$1${scene}`)
  const separator = link.includes('?') ? '&' : '?'
  return `${link}${separator}entryScene=${scene}`
}

/** Returns the scene for an order of a training. After ten days the scene is removed, and the order says "other". */
export function getTrainingEntrySceneForOrder(now = Date.now()): EntryScene | 'other' {
  const entry = storage.get<Entry>(ENTRY_KEY)
  if (isScene(entry?.scene) && now - Number(entry.touchedAt) <= MAX_AGE_MS) return entry.scene
  storage.remove(ENTRY_KEY)
  return 'other'
}
