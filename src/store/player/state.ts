import { computed, reactive, watch } from 'vue'
import type { ItemId } from '@/apis/records/common'
import type { ITEM_TYPE } from '@/apis/records/player'
import type { CodeOf } from '@/utils/codes'
import { getRecordingPath } from '@/utils/recordings'

/** The `prevId` of the first item of a list, and the `nextId` of the last one. */
export const NO_NEIGHBOR = -1

/** The `audioId` of an item without a recording of its own. */
export const NO_AUDIO = -1

/** An item in the player, such as a lesson, an article that is read aloud, or a lecture. */
export interface Item {
  id: number
  type: CodeOf<typeof ITEM_TYPE>
  src: string
  title: string
  /** Shown below the title: the name of the column, or of the speaker. */
  column: string
  columnId: ItemId
  cover: string
  /** Seconds, according to the server. */
  duration: number
  /** Id of the recording, which differs from the item's id, or `NO_AUDIO`. */
  audioId: number
  /**
   * Ids of the items before and after this one in the list from which it was chosen, or `NO_NEIGHBOR`. In the weekly
   * news they are strings of the form `id_resourceType`.
   */
  prevId: ItemId
  nextId: ItemId
  order: 'asc' | 'desc'
  /** Only for the weekly news: what the item contains, as a `WEEKLY_NEWS_TYPE`. */
  resourceType: ItemId
  /** Identifies an entry of the weekly news, where items of different resource types may share an id. */
  unid: string
  /** Ids of the list to play through, if the server doesn't know that list itself. */
  resourceIdList: string | ItemId[]
  /**
   * Whether the user may study the whole course, because it is free or bought. Only then does the app report how much
   * of it the user has studied.
   */
  courseBeFree: boolean
  /** The training camp that a camp lesson belongs to. */
  trainingId?: ItemId
  /** The practical class in which the item was opened, or 0. */
  activityId: ItemId
  /** The user's id as a student of that class, or 0. */
  studentId: ItemId
  /** The learning day of the class to which the item belongs, or an empty string. */
  scheduleId: ItemId
  /** The Zarvic programme can use the same lesson in several contents. This is the id of the content, elsewhere 0. */
  contentId: number
  /** Only for lessons of the Zarvic programme: the code that the server expects with the listening time. */
  practicalApiType: ItemId
  /** Fetches a new address for the recording, if the player can't get one from the server by the item's id. */
  fetchNewSrc?(): Promise<string | undefined>
}

const defaultFields: Omit<Item, 'id' | 'type' | 'unid'> = {
  src: '',
  title: '',
  column: '',
  columnId: '',
  cover: '',
  duration: 0,
  audioId: NO_AUDIO,
  prevId: NO_NEIGHBOR,
  nextId: NO_NEIGHBOR,
  order: 'desc',
  resourceType: '',
  resourceIdList: [],
  courseBeFree: false,
  activityId: 0,
  studentId: 0,
  scheduleId: '',
  contentId: 0,
  practicalApiType: '',
}

/** Creates an item in which fields that are missing or `undefined` have their default values. */
export function createItem(fields: Partial<Item> & Pick<Item, 'id' | 'type'>): Item {
  const definedFields = Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined))
  return {
    ...defaultFields,
    unid: `${fields.id}_${fields.resourceType ?? ''}`,
    ...(definedFields as typeof fields),
  }
}

/** Identifies an item. Only the weekly news need the `resourceType`. */
type ItemKey = Pick<Item, 'type'> & { id: ItemId; resourceType?: ItemId }

const createInitialState = () => ({
  item: undefined as Item | undefined,
  /** The item that the user has chosen, while the server is being asked for it. */
  pendingItem: undefined as ItemKey | undefined,
  paused: true,
  /** Whether the user waits for the sound. */
  loading: false,
  /** Whether the item has played to its end and hasn't been started again. */
  ended: false,
  /** In seconds, like `duration`. */
  position: 0,
  duration: 0,
  /** Whether the mini player is hidden, as while the user scrolls down or types. See `useAutoCollapse`. */
  collapsed: false,
})

/**
 * The state of the player, for any page to read. Pages may only set `collapsed`. The functions in `playback.ts` and
 * `listOrder.ts` change the rest.
 */
export const player = reactive(createInitialState())

export function clearPlayerState() {
  Object.assign(player, createInitialState())
}

/**
 * Calls back when the player starts or resumes after a silence, so that a page can pause its own video or sound.
 * Returns a function that stops this.
 */
export const onPlayerStart = (callback: () => unknown) =>
  watch(
    () => player.paused,
    (paused) => {
      if (!paused) callback()
    },
  )

/** How much of the item has been played, in percent. */
export const progress = computed(() => {
  if (player.duration === 0) return 0 // not known yet
  return Math.min(100, (player.position / player.duration) * 100)
})

/** Whether the item has this key. A key without a `resourceType` matches items with any. */
function matchesKey(item: ItemKey, { id, type, resourceType }: ItemKey): boolean {
  if (item.type !== type || Number(item.id) !== Number(id)) return false
  return resourceType === undefined || String(item.resourceType) === String(resourceType)
}

/** Whether this item is in the player, playing or paused. */
export const isCurrentItem = (itemKey: ItemKey): boolean =>
  player.item !== undefined && matchesKey(player.item, itemKey)

/** A recording whose address the page knows already, so that the server needn't be asked for the item. */
export type Recording = Partial<Item> & Pick<Item, 'id' | 'type' | 'src'>

/**
 * Whether this recording is in the player. Several recordings may share an id and a type. Those of the Zarvic
 * programme differ in their `contentId`, all others in their address.
 */
export function isCurrentRecording({ contentId = 0, src, ...itemKey }: Recording): boolean {
  if (!isCurrentItem(itemKey) || player.item?.contentId !== contentId) return false
  const isProgrammeLesson = contentId > 0
  return isProgrammeLesson || getRecordingPath(player.item.src) === getRecordingPath(src)
}

export const isItemPlaying = (itemKey: ItemKey): boolean => isCurrentItem(itemKey) && !player.paused

/** Whether the user has chosen this item and waits for its sound. */
export function isItemLoading(itemKey: ItemKey): boolean {
  if (player.pendingItem) return matchesKey(player.pendingItem, itemKey)
  return player.loading && isItemPlaying(itemKey)
}
