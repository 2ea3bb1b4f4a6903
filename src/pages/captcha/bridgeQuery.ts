import { isProofNonce } from '@/core/captcha/proof'

/** The parameters in the address of the captcha page (captcha-bridge.html). */
interface BridgeQuery {
  nonce: string
  sceneId: string
  prefix: string
  language: string
  region: string
}

export function readBridgeQuery(search: string): BridgeQuery {
  const query = new URLSearchParams(search)
  const read = (name: string, fallback = '') => query.get(name) ?? fallback
  return {
    nonce: read('nonce'),
    sceneId: read('sceneId'),
    prefix: read('prefix'),
    language: read('language', 'en'),
    region: read('region', 'cn'),
  }
}

const identifier = /^[\w-]+$/

export const isValidBridgeQuery = ({ nonce, sceneId, prefix, region }: BridgeQuery): boolean =>
  isProofNonce(nonce) && identifier.test(sceneId) && identifier.test(prefix) && ['cn', 'sgp'].includes(region)
