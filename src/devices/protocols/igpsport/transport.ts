import { routeProfiles } from '../routeProfiles';
import { createIgpPhysicalTransport } from './physicalTransport';
import { createIgpConnectionRouter, type IgpTransport } from './router';

/** The way to a user's iGPSPORT computer. Without an owner nothing is remembered. */
export const createIgpTransport = (owner = ''): IgpTransport =>
  createIgpConnectionRouter(createIgpPhysicalTransport, routeProfiles('igp', owner));
