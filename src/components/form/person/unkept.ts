/** Names, phones and identity numbers never lie in the phone's storage: whoever leaves their form is asked. */
export const UNKEPT = '为保护您的隐私，已填写的个人信息不会保留'
export const UNKEPT_WITH_PHOTOS = '为保护您的隐私，已填写的个人信息和照片不会保留'
