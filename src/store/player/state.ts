import { computed, reactive, watch } from 'vue'
import type { ItemId } from '@/apis/records/player'
import { recordingAt } from '@/utils/recordings'

/** What is in the player, playing or not. */
export interface Item {
  id: number
  /** The kind, see `kinds.ts`. */
  type: number
  src: string
  title: string
  /** The column's name, or who speaks. */
  column: string
  columnId: ItemId
  cover: string
  /** Seconds, as the server says. */
  duration: number
  /** The recording's own id; -1 when there is none. */
  audioId: number
  /** Neighbours in the list it was chosen from; -1 at its ends. For the weekly news `id_resourceType`. */
  prevId: ItemId
  nextId: ItemId
  order: 'asc' | 'desc'
  /** Says what a row of the weekly news is; `unid` tells such rows apart. */
  resourceType: ItemId
  unid: string
  /** The list it is played through, where that isn't one of the server's own. */
  resourceIdList: string | ItemId[]
  /** Free or bought: only then its completion is reported. */
  courseBeFree: boolean
  /** The camp of a camp's lesson. */
  trainingId?: ItemId
  /** The practical class that it was opened in. */
  activityId: ItemId
  studentId: ItemId
  scheduleId: ItemId
  /** Above 0 for a content of the branded programme, which follows the playing. */
  contentId: number
  practicalApiType: ItemId
  /** Asks for the address anew, where the player's own list doesn't know the item. */
  renew?(): Promise<string | undefined>
}

const nothing: Omit<Item, 'id' | 'type'> = {
  src: '',
  title: '',
  column: '',
  columnId: '',
  cover: '',
  duration: 0,
  audioId: -1,
  prevId: -1,
  nextId: -1,
  order: 'desc',
  resourceType: '',
  unid: '',
  resourceIdList: [],
  courseBeFree: false,
  activityId: 0,
  studentId: 0,
  scheduleId: '',
  contentId: 0,
  practicalApiType: '',
}
/** A whole record: nothing of an earlier item is left in it. */
export const newItem = (fields: Partial<Item> & Pick<Item, 'id' | 'type'>): Item => ({
  ...nothing,
  unid: `${fields.id}_${fields.resourceType ?? ''}`,
  ...fields,
})

type Named = Pick<Item, 'type'> & { id: ItemId; resourceType?: ItemId }

const idle = () => ({
  item: undefined as Item | undefined,
  /** Chosen, and not in the player yet. */
  wanted: undefined as Named | undefined,
  paused: true,
  /** The sound is on its way. */
  loading: false,
  /** Played to its end, and not started again. */
  ended: false,
  /** Seconds. */
  position: 0,
  duration: 0,
  /** The mini player is folded away. */
  collapsed: false,
})

/** What plays, for everybody to see. Change it by `playback.ts`; only `collapsed` is anybody's to set. */
export const player = reactive(idle())
export const emptyPlayer = () => {
  Object.assign(player, idle())
}

/** Runs whenever the player starts: what else a page plays never sounds beside it. */
export const onSound = (run: () => unknown) =>
  watch(
    () => player.paused,
    (paused) => paused || run(),
  )

/** The played part in percent. */
export const progress = computed(() =>
  player.duration > 0 ? Math.min(100, (player.position / player.duration) * 100) : 0,
)

/** Whether this item is in the player, playing or paused. */
export const isCurrent = ({ id, type, resourceType }: Named): boolean => {
  const { item } = player
  return (
    item !== undefined &&
    item.id === Number(id) &&
    item.type === type &&
    (resourceType === undefined || String(item.resourceType) === String(resourceType))
  )
}

/** What a page knows of a recording that it plays by itself. */
export type Recording = Partial<Item> & Pick<Item, 'id' | 'type' | 'src'>
/** Several recordings may share an id and a kind: a content's own id tells them apart, or else what the address names. */
export const isCurrentRecording = ({ contentId = 0, src, ...named }: Recording): boolean =>
  isCurrent(named) &&
  player.item?.contentId === contentId &&
  (contentId > 0 || recordingAt(player.item.src) === recordingAt(src))

export const isPlaying = (named: Named): boolean => isCurrent(named) && !player.paused
/** Whether the member waits for its sound. */
export const isComing = ({ id, type }: Named): boolean =>
  player.wanted
    ? player.wanted.type === type && Number(player.wanted.id) === Number(id)
    : player.loading && isPlaying({ id, type })
