/*
 * Follows pictures and videos from the choice of a source, through the permission and the size
 * limits, to the upload. The camera, the phone's picker, the permission request and the object
 * store are mocked, while the dialogs and sheets are the app's own, so the tests answer them
 * through `feedback`. That state is shared by all tests, which is why leftovers are dismissed
 * before each one.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { usePictures, useVideo, type MediaPicker } from '@/components/form/media/useMedia'
import { isCameraAccessDenied } from '@/platform/camera'
import { cancelDialogOrActionSheet, feedback } from '@/platform/feedback'
import { pickImages, pickVideo } from '@/platform/mediaPicker'
import { uploadToObjectStore } from '@/services/uploads'
import { PERMISSION_RESULT, requestPermission } from '@/store/permissions'
import { waitForPromises } from '../support/clock'
import { createDeferred } from '../support/deferred'

// Without a factory, the functions of a mocked module return `undefined` until a test gives them a
// result.
vi.mock('@/platform/camera')
vi.mock('@/platform/mediaPicker')
vi.mock('@/services/uploads')
// `PERMISSION_RESULT` stays real.
vi.mock(import('@/store/permissions'), async (real) => ({ ...(await real()), requestPermission: vi.fn() }))

const MB = 1024 * 1024

/** The positions of the two buttons in the sheet that asks for the source. */
const SOURCE_BUTTON = { camera: 0, album: 1 }

/**
 * The size is merely reported, so a file of 300 MB needs no memory. The path contains the name,
 * which lets the tests tell from an upload which file was sent.
 */
const createPickedFile = (name: string, size = 1) => ({
  prepare: async () => ({ path: `blob:${name}`, name, size, type: '' }),
})
const getNameFromPath = (path: string) => path.replace('blob:', '')

/** Chooses the camera or the album, as the user does. Mock the result of `pickImages` or `pickVideo` first. */
async function addFromSheet(media: MediaPicker, source: keyof typeof SOURCE_BUTTON = 'album') {
  // This must not be awaited yet, because `add` can't finish before the sheet below has been
  // answered.
  const adding = media.add()
  // The sheet opens asynchronously. Exactly one has to be open, so that index 0 is certainly the
  // sheet of this call.
  await vi.waitFor(() => expect(feedback.actionSheets).toHaveLength(1), { interval: 1 })
  feedback.actionSheets[0].close(SOURCE_BUTTON[source])
  await adding
}
async function addPictures(pictures: MediaPicker, ...names: string[]) {
  // The result is valid for one pick only, so each call of `addPictures` brings its own files.
  vi.mocked(pickImages).mockResolvedValueOnce(names.map((name) => createPickedFile(name)))
  await addFromSheet(pictures)
}

const getNames = (media: MediaPicker) => media.files.value.map(({ name }) => name)
const createUploadResponse = (name: string) => ({ success: true, data: `/uploads/${name}` })
/**
 * Lists the attempts in the order of the calls, including those that failed.
 */
const getUploadedNames = () => vi.mocked(uploadToObjectStore).mock.calls.map(([{ path }]) => getNameFromPath(path))

function dismissAllDialogs() {
  // The work is done in the condition: the function is called again until it reports that nothing
  // was left to cancel.
  while (cancelDialogOrActionSheet()) continue
}

beforeEach(() => {
  // This also drops results queued with `mockResolvedValueOnce` that a test hasn't used. It
  // removes the default results too, so they have to be set again afterwards.
  vi.resetAllMocks()
  dismissAllDialogs() // The previous test may have left some.
  vi.mocked(requestPermission).mockResolvedValue(PERMISSION_RESULT.GRANTED)
  vi.mocked(uploadToObjectStore).mockImplementation(async ({ path }) => createUploadResponse(getNameFromPath(path)))
})

test('after a failed upload, the next one only sends the pictures that are still missing', async () => {
  const pictures = usePictures()
  await addPictures(pictures, 'a', 'b', 'c', 'd')
  // The three queued results come before the default one: a and b succeed, and c fails.
  vi.mocked(uploadToObjectStore)
    .mockResolvedValueOnce(createUploadResponse('a'))
    .mockResolvedValueOnce(createUploadResponse('b'))
    .mockRejectedValueOnce(new RequestError('上传失败'))
  await expect(pictures.upload()).rejects.toThrow('上传失败')
  // The upload stops at the first failure, so d hasn't been tried.
  expect(getUploadedNames()).toEqual(['a', 'b', 'c'])

  // Forgets the calls but keeps the default implementation, so the uploads from here on succeed.
  vi.mocked(uploadToObjectStore).mockClear()
  // Removes a, which is already uploaded. Its URL must then be missing from the result.
  pictures.remove(pictures.items.value[0])
  await addPictures(pictures, 'e')
  // The result contains all current pictures in their order. The URL of b is remembered from the
  // first attempt, as the next check shows.
  expect(await pictures.upload()).toEqual(['/uploads/b', '/uploads/c', '/uploads/d', '/uploads/e'])
  expect(getUploadedNames()).toEqual(['c', 'd', 'e'])
})

describe('during an upload', () => {
  async function startUpload() {
    const pictures = usePictures()
    await addPictures(pictures, 'a', 'b')
    // Keeps the upload of a pending until the test resolves it, so that the test can act in the
    // middle of an upload.
    const firstResponse = createDeferred<ReturnType<typeof createUploadResponse>>()
    vi.mocked(uploadToObjectStore).mockReturnValueOnce(firstResponse.promise)
    const finishFirstUpload = () => firstResponse.resolve(createUploadResponse('a'))
    // The promise of the upload is wrapped in an object. If this async function returned it
    // directly, the caller's `await` would wait for the whole upload.
    return { pictures, upload: pictures.upload(), finishFirstUpload }
  }

  test('the removal of a picture is ignored during an upload', async () => {
    const { pictures } = await startUpload()
    pictures.remove(pictures.items.value[1])
    expect(getNames(pictures)).toEqual(['a', 'b'])
  })

  test('pictures are uploaded one after the other, and each only once if `upload` is called again', async () => {
    const { pictures, upload, finishFirstUpload } = await startUpload()
    const secondUpload = pictures.upload()
    await waitForPromises() // A mistaken second upload would start now.
    // This also shows that b waits for a, which is still pending.
    expect(getUploadedNames()).toEqual(['a'])

    finishFirstUpload()
    expect(await upload).toEqual(['/uploads/a', '/uploads/b'])
    // The second call gets the complete result as well, although it has sent nothing itself.
    expect(await secondUpload).toEqual(['/uploads/a', '/uploads/b'])
    expect(getUploadedNames()).toEqual(['a', 'b'])
  })
})

test('only nine pictures are accepted, even if the phone returns more', async () => {
  const pictures = usePictures()
  await addPictures(pictures, '1', '2', '3', '4', '5', '6', '7')
  await addPictures(pictures, '8', '9', '10')
  // Seven of nine places are taken, so the app asks for two more. The mocked phone returns three,
  // and the last one is dropped.
  expect(pickImages).toHaveBeenLastCalledWith({ source: 'album', count: 2 })
  expect(getNames(pictures)).toEqual(['1', '2', '3', '4', '5', '6', '7', '8', '9'])
  expect(pictures.remainingCount.value).toBe(0)
})

// The limits differ: a picture has to be smaller than 30 MB, but a video may have exactly 300 MB.
test('a picture of 30 MB is left out, and its memory is freed', async () => {
  const pictures = usePictures()
  const releaseFile = vi.spyOn(URL, 'revokeObjectURL')
  vi.mocked(pickImages).mockResolvedValueOnce([createPickedFile('large', 30 * MB), createPickedFile('small')])
  await addFromSheet(pictures)
  expect(getNames(pictures)).toEqual(['small'])
  expect(feedback.toast?.text).toBe('单图大小不超过30M')
  // The path of the accepted picture must not be revoked, because it is still needed for the
  // preview and the upload.
  expect(releaseFile.mock.calls).toEqual([['blob:large']])
})

test('a video of 300 MB is accepted, but no larger one', async () => {
  const video = useVideo()
  // One byte more than the limit is already too much.
  vi.mocked(pickVideo).mockResolvedValueOnce([createPickedFile('too large', 300 * MB + 1)])
  await addFromSheet(video)
  expect(getNames(video)).toEqual([])
  expect(feedback.toast?.text).toBe('视频大小不超过300M')

  // The same picker is used again, so a rejected video must not take up the place of the next one.
  vi.mocked(pickVideo).mockResolvedValueOnce([createPickedFile('largest', 300 * MB)])
  await addFromSheet(video)
  expect(getNames(video)).toEqual(['largest'])
})

/**
 * One situation in which nothing may be picked. What a case leaves out is filled in by the test:
 * the permission is granted, and the camera isn't blocked.
 */
interface PermissionCase {
  situation: string
  source: 'camera' | 'album'
  /**
   * The type is the union of the values in `PERMISSION_RESULT`, not of its keys.
   */
  permission?: (typeof PERMISSION_RESULT)[keyof typeof PERMISSION_RESULT]
  isCameraBlocked?: boolean
  albumDeniedMessage?: string
  expectedDialogTitles: string[]
}
// After a denial, a dialog offers the phone's settings only if the user can't allow the access otherwise, or if the
// page says why it needs the album.
test.each<PermissionCase>([
  {
    situation: 'the camera is denied',
    source: 'camera',
    permission: PERMISSION_RESULT.DENIED,
    expectedDialogTitles: [],
  },
  {
    situation: 'the camera is blocked in the phone’s settings',
    source: 'camera',
    isCameraBlocked: true,
    expectedDialogTitles: ['无法访问相机'],
  },
  {
    situation: 'the album is denied',
    source: 'album',
    permission: PERMISSION_RESULT.DENIED,
    expectedDialogTitles: [],
  },
  {
    situation: 'the album is denied on a page that says why it needs the album',
    source: 'album',
    permission: PERMISSION_RESULT.DENIED,
    albumDeniedMessage: '用于上传',
    expectedDialogTitles: ['无法访问相册'],
  },
  {
    situation: 'the album is denied for good, which `requestPermission` itself explains',
    source: 'album',
    permission: PERMISSION_RESULT.DENIED_PERMANENTLY,
    albumDeniedMessage: '用于上传',
    expectedDialogTitles: [],
  },
])('the app picks nothing if $situation', async (permissionCase) => {
  // In the case of the blocked camera, `requestPermission` therefore still grants the access, and
  // the separate check of the camera has to stop the app.
  const { source, permission = PERMISSION_RESULT.GRANTED, isCameraBlocked = false, albumDeniedMessage } = permissionCase
  vi.mocked(requestPermission).mockResolvedValue(permission)
  vi.mocked(isCameraAccessDenied).mockResolvedValue(isCameraBlocked)
  await addFromSheet(usePictures({ albumDeniedMessage }), source)
  expect(pickImages).not.toHaveBeenCalled()
  // An empty list means that no dialog may be open at all, so an unexpected one fails the test,
  // too.
  expect(feedback.dialogs.map(({ title }) => title)).toEqual(permissionCase.expectedDialogTitles)
})
