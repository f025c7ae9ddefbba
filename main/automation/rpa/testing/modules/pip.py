import sys

from recording import fault, record

record("pip", *sys.argv[1:])
if fault("offline"):
    sys.exit("网络不可用")
