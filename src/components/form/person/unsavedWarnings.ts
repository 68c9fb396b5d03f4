/**
 * Warnings for `useLeaveGuard`. For privacy, forms with names, phone numbers or identity numbers have no draft on the
 * phone, so their content is lost when the user leaves.
 */
export const UNSAVED_PERSONAL_DATA = '为保护您的隐私，已填写的个人信息不会保留'
export const UNSAVED_PERSONAL_DATA_AND_PHOTOS = '为保护您的隐私，已填写的个人信息和照片不会保留'
