/** Consultees and archive entries of the mock server's seed data. All of them belong to the user `main`. */

/** 王晓梅, with 32 entries. */
export const CONSULTEE_ID = 601

/** The first of these entries. */
export const ENTRY_ID = 60_100

/** 李建国, about whom there is a draft. */
export const CONSULTEE_WITH_DRAFT = { id: 602, name: '李建国', phone: '13700002001' }

/** A phone number that belongs to no consultee. */
export const NEW_PHONE = '13611112222'
