import { reactive } from 'vue'
import type { MemberFriend } from '@/apis/records/selfCheck'
import { storage } from '@/platform/storage'
import { onLoginEnd } from './session'

/** Records that one page leaves for another that it opens. */

/** The friend whose record is to be edited; empty for a new one. */
export const handover = reactive({ friend: {} as Partial<MemberFriend> })
export const setChangeFriend = (friend: Partial<MemberFriend>) => {
  handover.friend = friend
}
onLoginEnd(() => setChangeFriend({}))

/** The goods' pictures for the full-screen viewer; they outlive a reload. */
export const setImgsDetail = (pictures: string[]) => {
  storage.set('picture', pictures)
}
export const imgsDetail = () => storage.get<string[]>('picture') ?? []
