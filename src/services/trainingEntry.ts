/**
 * Records which part of the home tab has led the user to a training: a pop-up, a banner or a quick link. This is called
 * the entry scene. Each order for a training that the user places within the next ten days contains it.
 */

import { storage } from '@/platform/storage'

const SCENES = ['popup', 'banner', 'quick_link'] as const
export type EntryScene = (typeof SCENES)[number]

const ENTRY_KEY = 'vlmr_training_entry_scene_context'
const MAX_AGE_MS = 10 * 24 * 3600_000
interface StoredEntry {
  scene: EntryScene
  /** When the scene was stored, in milliseconds since 1970. */
  touchedAt: number
}

/** Stores the scene that a training page finds in its query. Ignores values that aren't scenes. */
export function storeEntryScene(scene: unknown, now = Date.now()) {
  if (isScene(scene)) storage.set(ENTRY_KEY, { scene, touchedAt: now } satisfies StoredEntry)
}

/** A link, or an entry of the home tab. The server may send the entry's link in any of these fields. */
type Target = string | { url?: string; jumpUrl?: string; miniProgramPagePath?: string }

/**
 * Call this when the user taps a link. Stores the scene if the link leads to a training, and returns whether it does.
 */
export function markTrainingEntrySceneForTarget(target: Target, scene: EntryScene, now = Date.now()): boolean {
  const links = typeof target === 'string' ? [target] : [target.url, target.jumpUrl, target.miniProgramPagePath]
  const leadsToTraining = links.some(isTrainingLink)
  if (leadsToTraining) storeEntryScene(scene, now)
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
  const entry = storage.get<StoredEntry>(ENTRY_KEY)
  if (isScene(entry?.scene) && now - Number(entry.touchedAt) <= MAX_AGE_MS) return entry.scene
  storage.remove(ENTRY_KEY)
  return 'other'
}

const isScene = (value: unknown): value is EntryScene => SCENES.includes(value as EntryScene)

const TRAINING_PAGES = [
  'pages/profile/landingTraining/LandingTraining',
  'pages/profile/aiShortVideoList/AIShortVideoList',
  'pages/profile/aiShortVideo/Detail',
]

/** Matches what may precede a page's path in a link: `/`, `#/`, `https://example.com/` or `https://example.com/#/`. */
const LINK_PREFIX = /^(https?:\/\/[^/?#]+)?\/?(#\/?)?/

function isTrainingLink(link: unknown): boolean {
  if (typeof link !== 'string') return false
  const [path] = link.replace(LINK_PREFIX, '').split(/[?#]/)
  return TRAINING_PAGES.includes(path)
}

// The platform's name for this function.
export { storeEntryScene as captureTrainingEntryScene }
