import { reactive } from 'vue'
import type { MemberFriend } from '@/apis/records/selfCheck'
import { storage } from '@/platform/storage'
import { onLoginEnd } from './session'

/** What a page stores for the next page that it opens, where it is too much for the query. */

/** `friend`: the friend whose record is going to be edited; empty for a new friend. */
export const handover = reactive({ friend: {} as Partial<MemberFriend> })
export const setChangeFriend = (friend: Partial<MemberFriend>) => {
  handover.friend = friend
}
onLoginEnd(() => setChangeFriend({}))

/** The pictures of a product, for the page that shows them in full screen. They are stored on the phone to survive a reload. */
export const setImgsDetail = (pictures: string[]) => {
  storage.set('picture', pictures)
}
export const imgsDetail = () => storage.get<string[]>('picture') ?? []
