import { reactive } from 'vue'
import { storage } from '@/platform/storage'

/** Records that one page leaves for another that it opens. */

export interface Friend {
  id: number
  friendName: string
  friendTelephone: string
  /** 0 boy, 1 girl. */
  sex: number
  birthday: number
}

/** The friend whose record is to be edited; empty for a new one. */
export const handover = reactive({ friend: {} as Partial<Friend> })
export const setChangeFriend = (friend: Partial<Friend>) => {
  handover.friend = friend
}

/** The goods' pictures for the full-screen viewer; they outlive a reload. */
export const setImgsDetail = (pictures: string[]) => {
  storage.set('picture', pictures)
}
export const imgsDetail = () => storage.get<string[]>('picture') ?? []
