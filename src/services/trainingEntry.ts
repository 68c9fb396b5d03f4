import { storage } from '@/platform/storage'

/**
 * Remembers the scene: the part of the home tab (pop-up, banner or quick link) through which the user came to a
 * training. If the user orders a training within ten days, the order names the scene.
 */

const SCENES = ['popup', 'banner', 'quick_link'] as const
export type EntryScene = (typeof SCENES)[number]
const isScene = (value: unknown): value is EntryScene => SCENES.includes(value as EntryScene)

const ENTRY_KEY = 'vlmr_training_entry_scene_context'
const MAX_AGE_MS = 10 * 24 * 3600_000
interface Entry {
  scene: EntryScene
  touchedAt: number
}

/** Matches the path of a training page, alone or behind a web address, with or without "#". */
const TRAINING_PAGE =
  /^(https?:\/\/[^/?#]+)?\/?(#\/?)?pages\/profile\/(landingTraining\/LandingTraining|aiShortVideoList\/AIShortVideoList|aiShortVideo\/Detail)([?#]|$)/
const isTrainingLink = (link: unknown) => typeof link === 'string' && TRAINING_PAGE.test(link)

type Target = string | { url?: string; jumpUrl?: string; miniProgramPagePath?: string }

/** Remembers the scene. Values that aren't one of `SCENES`, for example from a link, are ignored. */
export function captureTrainingEntryScene(scene: unknown, now = Date.now()) {
  if (isScene(scene)) storage.set(ENTRY_KEY, { scene, touchedAt: now } satisfies Entry)
}

/** For a tapped link or menu entry: remembers the scene if the target is a training page, and returns whether it is. */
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
  return `${link}${link.includes('?') ? '&' : '?'}entryScene=${scene}`
}

/** The scene for an order of a training. After ten days it is forgotten, and the order says "other". */
export function getTrainingEntrySceneForOrder(now = Date.now()): EntryScene | 'other' {
  const entry = storage.get<Entry>(ENTRY_KEY)
  if (isScene(entry?.scene) && now - Number(entry.touchedAt) <= MAX_AGE_MS) return entry.scene
  storage.remove(ENTRY_KEY)
  return 'other'
}
