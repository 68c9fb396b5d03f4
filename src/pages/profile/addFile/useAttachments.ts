import type { ArchiveAnswer } from '@/apis/records/archives'
import { usePictures, useVideo, type MediaPicker } from '@/components/form/media/useMedia'
import { insertFiles } from './answers'

const ALBUM_DENIED_MESSAGE = '用于上传、保存图片或视频'

/** The pictures and the video of an archive entry. */
export function useAttachments() {
  const pictures = usePictures({ albumDeniedMessage: ALBUM_DENIED_MESSAGE })
  const video = useVideo({ albumDeniedMessage: ALBUM_DENIED_MESSAGE })

  return {
    pictures,
    video,
    hasFiles: () => pictures.items.value.length + video.items.value.length > 0,
    /** Returns the paths of the files on the phone. */
    getPaths: () => [...getPaths(pictures), ...getPaths(video)],
    /** Returns a message for the user while the phone is still preparing a file. */
    getNotReadyMessage: () => pictures.notReadyMessage.value ?? video.notReadyMessage.value,
    /** Puts the files into the answers before they are uploaded, to find out which questions are answered. */
    insertLocalFiles: (answers: ArchiveAnswer[]) => insertFiles(answers, getPaths(pictures), getPaths(video)),
    /** Uploads the files, and puts their URLs into the answers. */
    async uploadFiles(answers: ArchiveAnswer[], signal: AbortSignal) {
      const pictureUrls = await pictures.upload(signal)
      const videoUrls = await video.upload(signal)
      return insertFiles(answers, pictureUrls, videoUrls)
    },
  }
}

const getPaths = ({ files }: MediaPicker) => files.value.map(({ path }) => path)
