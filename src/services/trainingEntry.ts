import { storage } from '@/platform/storage'

/** How a member came to a training ticket: the order tells the server, up to ten days later. */

const RECORD = 'vlmr_training_entry_scene_context'
const LIVES = 10 * 24 * 3600_000
const SCENES = ['popup', 'banner', 'quick_link'] as const
export type EntryScene = (typeof SCENES)[number]
interface Entry {
  scene: EntryScene
  touchedAt: number
}

const isScene = (value: unknown): value is EntryScene => SCENES.includes(value as EntryScene)

/** A training page, bare or behind a web address with a hash route. */
const TARGET =
  /^(https?:\/\/[^/?#]+)?\/?(#\/?)?pages\/profile\/(landingTraining\/LandingTraining|aiShortVideoList\/AIShortVideoList|aiShortVideo\/Detail)([?#]|$)/
const isTarget = (link: unknown) => typeof link === 'string' && TARGET.test(link)

type Target = string | { url?: string; jumpUrl?: string; miniProgramPagePath?: string }

/** Remembers the scene; anything but the three known ones says nothing new. */
export function captureTrainingEntryScene(scene: unknown, now = Date.now()) {
  if (isScene(scene)) storage.set(RECORD, { scene, touchedAt: now } satisfies Entry)
}

/** Remembers it for a tap on a link that leads to a training page. */
export function markTrainingEntrySceneForTarget(target: Target, scene: EntryScene, now = Date.now()): boolean {
  const links = typeof target === 'string' ? [target] : [target.url, target.jumpUrl, target.miniProgramPagePath]
  const found = links.some(isTarget)
  if (found) captureTrainingEntryScene(scene, now)
  return found
}

/** The training page learns the scene from its own address. */
export function appendTrainingEntryScene(link: string, scene: EntryScene): string {
  if (!isTarget(link)) return link
  const known = /([?&]entryScene=)[^&]*/
  return known.test(link)
    ? link.replace(known, `$1${scene}`)
    : `${link}${link.includes('?') ? '&' : '?'}entryScene=${scene}`
}

export function getTrainingEntrySceneForOrder(now = Date.now()): EntryScene | 'other' {
  const entry = storage.get<Entry>(RECORD)
  if (isScene(entry?.scene) && now - Number(entry.touchedAt) <= LIVES) return entry.scene
  storage.remove(RECORD)
  return 'other'
}
