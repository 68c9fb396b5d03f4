/*
 * Splits the columns by writer into the platform's own and the teachers', and turns an id without
 * a column into a rejected request.
 */
import { rejectRequest } from '../core/endpoints'
import { columns, findColumn, PLATFORM_WRITER_ID } from '../database/lessons/columns'

/** The platform's own columns. The membership includes them. */
export const platformColumns = columns.filter(({ writerId }) => writerId === PLATFORM_WRITER_ID)
export const teacherColumns = columns.filter(({ writerId }) => writerId !== PLATFORM_WRITER_ID)

export const requireColumn = (id: string) => findColumn(id) ?? rejectRequest('专栏不存在')
