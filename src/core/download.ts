import { commonText } from '@/i18n/firstTexts'
import { keepFile } from '@/platform/files'
import { downloadHttp } from '@/platform/http'
import { readJson } from '@/platform/json'
import { handleResponse } from './envelope'
import { baseOf, buildRequestHeaders, endpoint, type RequestTarget } from './request'
import { describeTransportFailure, RequestError } from './requestError'
import { sessionStore } from './session'

/** Downloads a file with the session's headers and returns its temporary path. */
export async function downloadFile(path: string, target: RequestTarget = 'api'): Promise<string> {
  const { token, locale, productCode } = sessionStore
  const url = endpoint(path, baseOf(target))
  const headers = buildRequestHeaders(token, locale, productCode)
  try {
    const reply = await downloadHttp({ url, headers })
    const { status, file } = reply
    if (status === 401) handleResponse({ ...reply, body: undefined }, {}, token)
    if (status !== 200) {
      throw new RequestError(commonText('requestFailed'), { requestDispatched: true, statusCode: status })
    }
    // The server may send an error message as JSON instead of the file.
    if (file.type.includes('json') && !reply.headers.has('content-disposition')) {
      handleResponse({ ...reply, body: readJson(await file.text()) }, {}, token)
    }
    return keepFile(file)
  } catch (error) {
    const failure = describeTransportFailure(error)
    // A download changes nothing on the server, so there is nothing to check there before the next try.
    failure.isRead = true
    throw failure
  }
}
