import type { ReleaseEventEntry } from '@/apis/records/releaseEvent'
import { issueReleaseEventTicket, remakeReleaseEventTicket } from '@/apis/releaseEvent'
import { chooseMediaSource } from '@/components/form/media/mediaSource'
import { pickPhoto } from '@/components/form/media/pickPhoto'
import { useAction, useDraft, useSubmission } from '@/composables'
import { toast } from '@/platform/feedback'
import { uploadAliOss } from '@/services/uploads'
import { failWith } from './errorMessages'
import { isReleaseEventProfileUnchanged, trimProfile, type EventLink, type Profile } from './flow'

interface ProfileOptions {
  link: EventLink
  loadEntry(): Promise<ReleaseEventEntry>
  /** The server has a ticket with the profile. */
  onSaved(newEntry: ReleaseEventEntry): void
}

/** The second step to the ticket: the user chooses the name and the avatar that it shows. */
export function useTicketProfile({ link, loadEntry, onSaved }: ProfileOptions) {
  const {
    content: profile,
    mergeServerDraft,
    markSaved,
  } = useDraft(
    () => `releaseEvent:${link.eventId}:profile`,
    () => ({ displayName: '', avatarUrl: '' }),
  )

  const uploadAvatar = useAction(async (file: { path: string }) => {
    const showLoading = true
    const upload = uploadAliOss(file, showLoading, 'release-event-avatar')
    const { data } = await upload.catch(failWith('头像上传失败，请重试'))
    profile.value.avatarUrl = data
  })

  const chooseSource = useAction(() => chooseMediaSource())
  /**
   * This function isn't an action itself, because an action is locked until it ends. Some phones never report that the
   * user has closed the photo picker without a photo, so the button would stay locked forever.
   */
  async function chooseAvatar() {
    const source = await chooseSource()
    const file = source && (await pickPhoto(source))
    if (file) await uploadAvatar(file)
  }

  const submitProfile = useSubmission<Profile, ReleaseEventEntry | undefined>({
    isIdempotent: true,
    /** Resolves with the entry if the server already had a ticket with this profile. */
    async send(newProfile, signal) {
      // The ticket may be newer than the entry on the page, for example if the response to an earlier submission was
      // lost.
      const latestEntry = await loadEntry().catch(failWith('入场券加载失败，请重试'))
      if (isReleaseEventProfileUnchanged(latestEntry, newProfile)) return latestEntry
      const saveTicket = latestEntry.ticketNo ? remakeReleaseEventTicket : issueReleaseEventTicket
      await saveTicket({ ...link, ...newProfile }, { signal })
      return undefined
    },
    lostResponseCheck: {
      wasReceived: async (newProfile) => isReleaseEventProfileUnchanged(await loadEntry(), newProfile),
    },
    async onSuccess(newProfile, existingEntry) {
      markSaved(trimProfile(newProfile))
      const failAfterSaving = failWith('入场券资料已保存，但入场券加载失败，请重试')
      onSaved(existingEntry ?? (await loadEntry().catch(failAfterSaving)))
    },
  })

  async function saveProfile() {
    const newProfile = trimProfile(profile.value)
    if (!newProfile.avatarUrl) toast('请上传头像')
    else if (!newProfile.displayName) toast('请输入姓名')
    else await submitProfile(newProfile)
  }

  return {
    profile,
    chooseAvatar,
    saveProfile,
    isSaving: submitProfile.isRunning,
    /** Shows the profile that the server has stored, unless the user has changed it since. */
    showStoredProfile: (newEntry: ReleaseEventEntry) => mergeServerDraft(trimProfile(newEntry)),
  }
}
